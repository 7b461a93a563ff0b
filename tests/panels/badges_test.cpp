#include "client/screen_test.h"

#include "app/hot/ref_type.h"
#include "app/markers/badge.h"
#include "app/module/module_id.h"
#include "app/module/module_mgr.h"
#include "net/messages/pet.h"

using namespace TQ;

using Badges = ScreenTest;

/// They ask by name and take silence for a no, so a renamed method would only keep a dot dark.
/// Red dots ask the same questions.
TEST_F(Badges, EveryQuestionGetsAnAnswerFromItsModule)
{
    // What rows and windows set:
    const std::map<BadgeType, Any> subjects = {
        {BadgeType::ChatUIChat, int64_t{803}},
        {BadgeType::BarrackUICanActive, 1},
        {BadgeType::GemSynthesisUIGem, 1021},
        {BadgeType::SectSkillItemBadge, 1},
        {BadgeType::PetUpgradeBadge, std::make_shared<NetProto::PetVo>()},
    };
    enter();
    for (auto& [type, questions] : BadgeFactory::Questions())
        for (auto& question : questions) {
            SCOPED_TRACE(filled("{0}: {1}.{2}", type, question.module, question.member));
            auto id = fromText<Module::All>(question.module);
            IModule* live = id ? ModuleMgr::current->GetModule(int16_t(*id)) : nullptr;
            EXPECT_TRUE(live);
            if (!live)
                continue;
            auto module = qel::RefType::Of(Ref(live));
            Any about = subjects.contains(type) ? subjects.at(type) : question.argument;
            Any answer = about.isNone() ? module.GetProperty(question.member)
                                        : module.InvokeMethod(question.member, about);
            EXPECT_TRUE(answer.get<bool>() || answer.get<int32_t>() || answer.type().list)
                << "a badge can't count a " << answer.type().name;
        }
}
