/*
 * Drives the skill and training modules with requests and scripted server replies, then reads back
 * the state they report. The fixture loads small config tables and logs in a player with known
 * skills, ore and training level, so each expected number can be worked out from its rows.
 * Training is also tied to the player's level, which one test lowers halfway to close it again.
 */
#include "modules/feature_test.h"

#include "modules/item/item_module.h"
#include "modules/player/player_module.h"
#include "modules/skill/skill_data.h"
#include "modules/skill/skill_module.h"
#include "modules/train/train_module.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

/// A passive and an active skill, the first level of training, and three pieces of ore.
struct SkillsAndTraining : FeatureTest {
    SkillsAndTraining()
        : FeatureTest({module<ItemModule>(), module<SkillModule>(), module<TrainModule>(),
                       module<PlayerModule>()})
    {
        // A cost reads as kind, id and amount, so "2_1_4" means four pieces of item 1. The next
        // level of skill 1 therefore costs one piece more than the player owns, while that of
        // skill 2 and the training cost exactly three.
        loadRows({{"ItemConfigLO", R"([{"id":1,"name":"ore"}])"},
                  {"ConditionSettingLO", R"([{"id":"TRAIN","onlyPlayerLevel":5}])"},
                  {"SectJobConfigLO", R"([{"id":2,"name":"scout"}])"},
                  {"SkillConfigLO", R"([
                      {"id":1,"sectId":1,"skillType":"PROPERTY","isShow":true,"jobSort":2},
                      {"id":2,"sectId":2,"skillType":"ACTIVE","isShow":true,"costItemStr":"2_7_1"},
                      {"id":3,"sectId":2,"skillType":"SPECIAL","isShow":true,"costItemStr":"2_7_1"},
                      {"id":4,"sectId":1}])"},
                  {"SkillLevelConfigLO", R"([
                      {"id":1,"skillId":1,"level":1,"costStr":"2_1_4","propertyStr":"ATTACK:1"},
                      {"id":2,"skillId":1,"level":2,"propertyStr":"ATTACK:2","fight":20},
                      {"id":3,"skillId":2,"level":1,"costStr":"2_1_3","propertyStr":"ATTACK:10",
                       "fight":300}])"},
                  {"TrainLevelConfigLO", R"([
                      {"id":1,"costStr":"2_1_3","propertyStr":"HP_MAX:5"},
                      {"id":2,"specialLv":true,"propertyStr":"HP_MAX:9"}])"}});
        // Skill 99 has no row in the tables, so the sums have to cope with a learnt skill they
        // know nothing about.
        login({{11, PlayerVo{.level = 5}},
               {19, std::vector<ItemVo>{{1, 1, 3}}},
               {29, SkillInfoVo{{{1, 1}, {2, 1}, {99, 1}}, {{2, SkillWearPosition::LEFT}}}},
               {30, TrainInfoVo{1, 0, 3}}});
    }

    // Bound once the FeatureTest base is built and before the constructor body runs, so both
    // instances must exist by then.
    SkillModule& skills = *SkillModule::instance;
    TrainModule& training = *TrainModule::instance;
};

} // namespace

TEST_F(SkillsAndTraining, SkillsFollowTheServer)
{
    int32_t done = 0;
    skills.SendUpgradeSkill(2, [&] { ++done; });
    reply(success(SkillUpgradeVo{1, 2}));
    skills.SendLearnSkill(1, false);
    // Skill 1 stands at level 2 by now, and learning it again must not set it back to 1.
    reply(success(CostAndRewardVo()));
    skills.SendLearnSkill(3, true);
    reply(success(CostAndRewardVo()));
    skills.SendLearnSkill(4, true, [&] { ++done; });
    // A refusal neither adds the skill nor runs the callback, which is why done stops at 1.
    reply(Result<CostAndRewardVo>{{-29006}});
    skills.SendWearSkill(2, SkillWearPosition::RIGHT, true);
    reply(success(SkillWearVo{{{2, SkillWearPosition::RIGHT}}}));

    EXPECT_EQ(done, 1);
    EXPECT_EQ(skills.LearntLevel(1), 2) << "the reply names the skill, and learning takes nothing";
    EXPECT_EQ(skills.LearntLevel(3), 1);
    EXPECT_EQ(skills.LearntLevel(4), std::nullopt);
    // The reply lists what is worn, so skill 2 leaves the left position. An empty position reads
    // as -1.
    EXPECT_EQ(skills.SkillSelectPositionId(SkillWearPosition::LEFT), -1);
    EXPECT_EQ(skills.SkillSelectPositionId(SkillWearPosition::RIGHT), 2);
    // Skill 1 at level 2 gives 2 and skill 2 at level 1 gives 10.
    EXPECT_EQ(text(skills.SkillMergeAttributesDic()), "ATTACK:12") << "levels without rows add 0";
    EXPECT_EQ(text(skills.SkillPropertyMergeAttributesDic()), "ATTACK:2");
    EXPECT_EQ(skills.SkillSumFight(), 320);
}

TEST_F(SkillsAndTraining, SkillsAreFoundByTypeSectAndBook)
{
    EXPECT_EQ(skills.SkillBadgeCount(TQ::SkillType::ACTIVE), 1);
    EXPECT_EQ(skills.SkillBadgeCount(TQ::SkillType::PROPERTY), 0) << "one piece is missing";
    EXPECT_EQ(skills.SkillByTypeDic().size(), 2u);
    // The argument is a sect. Sect 1 lacks only the hidden skill 4, sect 2 lacks the visible skill
    // 3, and a sect without skills doesn't count as full.
    EXPECT_TRUE(skills.IsSkillHasLearnFull(1)) << "a hidden one needn't be learnt";
    EXPECT_FALSE(skills.IsSkillHasLearnFull(2));
    EXPECT_FALSE(skills.IsSkillHasLearnFull(3));
    // Skills 2 and 3 both name item 7, and the answer is 2. Item 1 occurs only in level costs,
    // which this search leaves out.
    EXPECT_EQ(skills.GetSkillConfigLO(7)->id, 2);
    EXPECT_EQ(skills.GetSkillConfigLO(1), nullptr);
    EXPECT_EQ(SkillData(1, 2).GetInfo2(), "要求：scout");
}

TEST_F(SkillsAndTraining, TrainingGivesWhatItsLevelHasOnceItIsOpen)
{
    EXPECT_EQ(training.TrainRewardsCount(), 1);
    training.SendTrain();
    reply(success(TrainVo{{}, 2, 7, 4}));
    EXPECT_TRUE(training.CanEvolution());
    EXPECT_EQ(training.trainInfoVo->currentExp, 7);
    EXPECT_EQ(training.TrainRewardsCount(), 0) << "nothing is left to pay for";
    EXPECT_EQ(training.GetAttrValue("HP_MAX"), 9);

    // One below the level that TRAIN asks for, so the attributes vanish although the training
    // level is kept.
    PlayerModule::instance->playerVo->level = 4;
    EXPECT_EQ(text(training.TrainAttributesDic()), "");
    training.SendGetInfo();
    reply(success(TrainInfoVo{1}));
    // Unlike TrainAttributesDic, this still lists the attributes while the player's level is too
    // low.
    EXPECT_EQ(text(training.keyValuePairs()), "HP_MAX:5");
    EXPECT_EQ(asked(), "30/1 null; 30/2 null");
}
