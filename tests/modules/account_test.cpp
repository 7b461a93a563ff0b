/*
 * Checks that creating an account and logging in pass on the device data, and that a refusal at
 * either step of the login reports failure and leaves isInitModelDataEnd false.
 */
#include "modules/feature_test.h"

#include "app/sdk/unite_sdk.h"
#include "engine/files/json.h"
#include "engine/scene/object.h"
#include "modules/account/account_module.h"
#include "net/login_server_mgr.h"
#include "net/needs.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

struct Account : FeatureTest {
    Account() : FeatureTest({module<AccountModule>()})
    {
        UniteSDK::current = &SceneObject::create("SDK").add<BaseSDK>();
        needs::resultText = [](auto...) { return ""; };
        LoginServerMgr::CreateInstance();
    }
    ~Account() { LoginServerMgr::ReleaseInstance(); }

    // Bound after the base constructor and before the body of this one, so FeatureTest must have
    // created the AccountModule by then.
    AccountModule& account = *AccountModule::instance;
};

} // namespace

TEST_F(Account, TellsWhoComesAndOnWhat)
{
    auto info = account.GetPlayerPeripheralInfo();
    std::string device = toJson(info);
    account.send_create("a", "Ayu", Sex::MALE, 0, false, info, {});
    EXPECT_EQ(asked(), R"(12/1 {"account":"a","name":"Ayu","sex":1,"channel":0,"roll":false,)"
                       R"("perpheralInfo":)" +
                           device + "}");
    account.SendLogin("a", {});
    EXPECT_EQ(asked(), R"(12/2 {"account":"a","adult":true,"timestamp":0,"key":"",)"
                       R"("phoneType":"null","mac":"null","peripheralInfo":)" +
                           device + "}");
}

TEST_F(Account, StaysOutsideWhenItIsRefused)
{
    std::string ends;
    auto onEnd = [&](bool isGood) { ends += isGood ? "good " : "bad "; };
    account.BeginLogin("a", onEnd);
    reply(-12005);
    EXPECT_EQ(ends, "bad ");
    account.BeginLogin("a", onEnd);
    // The login takes two requests. Here the first is accepted and the second refused, and the
    // callback runs once more, again with false.
    reply(0);
    reply(Result<LoginInfoVo>{{-12005}});
    EXPECT_EQ(ends, "bad bad ");
    EXPECT_FALSE(account.isInitModelDataEnd);
    // No request is left waiting after the refusals.
    EXPECT_EQ(requests.size(), 0u);
}
