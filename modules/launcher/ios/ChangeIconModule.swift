import ExpoModulesCore
import UIKit

/// The app's icons. The asset catalogue holds the others beside the everyday one (modules/builds.js).
public class ChangeIconModule: Module {
  public func definition() -> ModuleDefinition {
    Name("ChangeIcon")

    AsyncFunction("changeIcon") { (name: String?, promise: Promise) in
      UIApplication.shared.setAlternateIconName(name) { error in
        if let error {
          promise.reject(error)
        } else {
          promise.resolve()
        }
      }
    }.runOnQueue(.main)

    AsyncFunction("getIcon") { () -> String in
      UIApplication.shared.alternateIconName ?? "Default"
    }.runOnQueue(.main)
  }
}
