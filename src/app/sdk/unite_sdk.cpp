/*
 * Picks the bridge for the platform the program runs on and starts it. A failed start goes to
 * `OnSdkInitFailed` with a retry, so the caller's callback hears only true.
 */
#include "app/sdk/unite_sdk.h"

#include "app/sdk/editor_sdk.h"
#include "app/sdk/halvorn_sdk.h"
#include "app/sdk/rk_google_sdk.h"
#include "engine/platform/device.h"
#include "engine/scene/object.h"

static BaseSDK& createBridge()
{
    SceneObject& listener = SceneObject::create("SDKMsgListener"); // the platform knows the name
    listener.keep();
    switch (device::platform()) {
    case device::Platform::Android:
        return listener.add<RKGoogleSDK>();
    case device::Platform::IOS:
        return listener.add<HalvornSDK>();
    default:
        return listener.add<EditorSDK>();
    }
}

void UniteSDK::Init(BaseSDK::Done sdkInitEnd)
{
    HOTFIX_STATIC(Init, sdkInitEnd);
    // A retry comes through here again and must keep its bridge, not add a second listener.
    if (!current)
        current = &createBridge();
    current->Init([sdkInitEnd](bool isGood) {
        if (isGood)
            sdkInitEnd(true);
        else
            BaseSDK::OnSdkInitFailed([sdkInitEnd] { Init(sdkInitEnd); });
    });
}
