#include "app/live_modules.h"
#include "test_engine.h"
#include "ui/panels/reddot.h"

#include <gtest/gtest.h>

using namespace TQ;
using TQ::UI::ReddotType;

namespace Reddots {

class FriendModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 20;
    std::vector<int32_t> Applies, Presents;
    // The dots know nothing of this class, so they depend on these reflected names.
    REFLECT_DERIVED(FriendModule, ModuleBase, Applies, Presents)
};

class ChatModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 23;
    // A single message counts either way, other ones only if `onlySingle` is false.
    bool HasChatMessage(bool onlySingle) const { return single || (all && !onlySingle); }
    bool single = false, all = false;
    REFLECT_DERIVED(ChatModule, ModuleBase, HasChatMessage)
};

} // namespace Reddots

TEST(Reddot, LooksForWhatIsNew)
{
    TestEngine engine;
    LiveModules client({module<Reddots::FriendModule>(), module<Reddots::ChatModule>()});
    client.start();
    auto& friends = *client.modules.GetModule<Reddots::FriendModule>();
    auto& chats = *client.modules.GetModule<Reddots::ChatModule>();
    std::vector<TQ::UI::Reddot*> dots;
    for (auto type : {ReddotType::FriendApply, ReddotType::FriendGift, ReddotType::ChatMessage,
                      ReddotType::TotalCahtMessage, ReddotType::SingleChatMessage,
                      ReddotType::MainUIBarrack, ReddotType::PanterUIAdventure}) {
        // Type and icon are set before the dot wakes.
        auto tree = SceneObject::createAsleep("dot");
        dots.push_back(&tree->add<TQ::UI::Reddot>());
        dots.back()->type = type;
        dots.back()->icon = &SceneObject::create("icon", tree.get());
        SceneObject::wake(std::move(tree));
    }
    auto shown = [&] {
        engine.frames(1);
        std::string all;
        for (auto dot : dots)
            all += dot->icon->activeSelf() ? "1" : "0";
        return all;
    };
    EXPECT_EQ(shown(), "0000000");
    friends.Applies = {7};
    chats.all = true;
    // One application lights the first dot; a message that isn't single lights the total but not
    // the single one.
    EXPECT_EQ(shown(), "1001000");
    friends.Presents = {7};
    chats.single = true;
    // The id is far beyond 2,147,483,647, so the check holds only if it arrives with its full 64
    // bits.
    dots[2]->SetChatReddot(1'000'000'000'000, [](int64_t chat) { return chat > INT32_MAX; });
    EXPECT_EQ(shown(), "1111100");
    friends.Applies.clear();
    // Resets both flags. The third dot stays lit, since it follows its own check and not the
    // module.
    chats = {};
    EXPECT_EQ(shown(), "0110000");
}
