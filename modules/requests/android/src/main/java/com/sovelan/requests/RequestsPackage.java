package com.sovelan.requests;

import android.app.Application;
import android.content.Context;
import com.facebook.react.modules.network.OkHttpClientProvider;
import expo.modules.core.interfaces.ApplicationLifecycleListener;
import expo.modules.core.interfaces.Package;
import java.io.IOException;
import java.util.Collections;
import java.util.List;
import java.util.concurrent.TimeUnit;
import okhttp3.Interceptor;
import okhttp3.MediaType;
import okhttp3.Request;
import okhttp3.RequestBody;
import okhttp3.Response;
import okio.BufferedSink;

/** Configures the HTTP client before the first request. */
public class RequestsPackage implements Package {
  /** s; without a limit, an address that does not respond would keep the phone from trying the server's next one */
  private static final int CONNECT_TIMEOUT = 10;

  @Override
  public List<ApplicationLifecycleListener> createApplicationLifecycleListeners(Context context) {
    return Collections.singletonList(new ApplicationLifecycleListener() {
      @Override
      public void onCreate(Application application) {
        OkHttpClientProvider.setOkHttpClientFactory(() ->
          OkHttpClientProvider.createClientBuilder(application)
            .connectTimeout(CONNECT_TIMEOUT, TimeUnit.SECONDS)
            .addInterceptor(RequestsPackage::sendOnce)
            .build());
      }
    });
  }

  /**
   * If the connection is lost after a request was sent, the client would repeat it, although the server may already have
   * executed it: the user would order twice. It does not repeat requests whose body can be sent only once.
   */
  private static Response sendOnce(Interceptor.Chain chain) throws IOException {
    Request request = chain.request();
    RequestBody body = request.body();
    if (body == null) return chain.proceed(request);
    return chain.proceed(request.newBuilder().method(request.method(), new BodySentOnce(body)).build());
  }

  private static class BodySentOnce extends RequestBody {
    private final RequestBody body;

    BodySentOnce(RequestBody body) {
      this.body = body;
    }

    @Override
    public MediaType contentType() {
      return body.contentType();
    }

    @Override
    public long contentLength() throws IOException {
      return body.contentLength();
    }

    @Override
    public boolean isOneShot() {
      return true;
    }

    @Override
    public void writeTo(BufferedSink sink) throws IOException {
      body.writeTo(sink);
    }
  }
}
