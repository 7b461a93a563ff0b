/*
 * Tests the buff table from the text of a single parameter up to the drawing of buffs on offer.
 * Rows are given as JSON to loadRows, and the tests then read them through the table's static
 * methods. Draws take a CustomRandom2 with a fixed seed, so exact ids can be expected. Messages
 * that a call should log are named with expectError before that call.
 */
#include "config/records/combat/buff.h"

#include "config/needs.h"
#include "config/records/load_rows.h"
#include "engine/files/json.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace Config;

namespace {

std::string ids(const BuffEffectConfigLO::List& rows)
{
    // Each id is followed by a space, the last one too, so expected texts end in a space and an
    // empty list gives "".
    std::string all;
    for (auto row : rows)
        all += std::to_string(row->id) + " ";
    return all;
}

template <class T>
std::string parsed(std::string_view text)
{
    // The type asked for decides how the text is read: the same kind of bar-separated text becomes
    // whichever T the case names.
    return toJson(*BuffParam::ReaderBinary(text)->GetValue<T>());
}

} // namespace

TEST(BuffTable, ReadsTheParameterThatAKindOfBuffNeeds)
{
    // Short texts show the defaults: WiDiParam without a third field gets the largest int32 as its
    // count. ConjureMonsterParam takes whatever follows its fourth field as monster ids, so none
    // is an empty list.
    struct {
        std::string json;
        const char* expected;
    } cases[] = {
        {parsed<WiDiParam>("0.5|3"), R"({"interval":0.5,"duration":3.0,"count":2147483647})"},
        {parsed<PropertyDamageParam>("3|1.5"),
         R"({"damageType":3,"damageRate":1.5,"buffId":0,"interval":0.0,"appendEffect":0})"},
        {parsed<ConjureMonsterParam>("1|2|3|4"),
         R"({"effectRate":1.0,"range":2.0,"attRate":3.0,"time":4.0,"monsterIds":[]})"},
        {parsed<ConjureMonsterParam>("1|2|3|4|101|102"),
         R"({"effectRate":1.0,"range":2.0,"attRate":3.0,"time":4.0,"monsterIds":[101,102]})"},
        {parsed<TimeAttDamageParam>("ATTACK:10,HP:5|1|2"),
         R"({"att":{"ATTACK":10.0,"HP":5.0},"interval":1.0,"count":2.0,"damageType":0})"},
        {parsed<DeathOutbreakParam>("0.5|3|1.5|Fire|2"),
         R"({"effectRate":0.5,"range":3.0,"damageRate":1.5,"effect":"Fire","effectDuration":2.0})"},
    };
    for (auto& [json, expected] : cases)
        EXPECT_EQ(json, expected);
}

TEST(BuffTable, ParsesAParameterOnceAndOnlyWhenAsked)
{
    // Row 2 has no parameter at all, and row 3 has 0.5 as its sixth field, which CatapultParam
    // cannot take.
    loadRows({{"BuffEffectConfigLO", R"([{"id":1,"buffParam":"0.5"},{"id":2},
        {"id":3,"buffParam":"1|2|3|4|5|0.5|7"},{"id":4,"buffParam":"ATTACK:10"}])"}});
    auto& revival = *BuffEffectConfigLO::Get(1)->buffParam;
    EXPECT_EQ(revival.ReviveRate(), 0.5f);
    EXPECT_EQ(revival.ReviveRate(), 0.5f);
    // The parameter already holds a rate from the calls above, so asking the same object for
    // attributes throws instead of reading the text again.
    EXPECT_THROW(revival.att(), std::bad_any_cast);
    EXPECT_EQ(BuffEffectConfigLO::Get(4)->buffParam->att()->at("ATTACK"), 10);

    expectError("configid:2 buffParam == null");
    EXPECT_EQ(BuffEffectConfigLO::Get(2)->GetBuffParam<CatapultParam>(), nullptr);
    expectError("type:CatapultParam text:1|2|3|4|5|0.5|7 error!");
    expectError("a field is wrong or missing: 0.5"); // it must be whole
    expectError("configid:3 buffParam to CatapultParam error!");
    EXPECT_EQ(BuffEffectConfigLO::Get(3)->GetBuffParam<CatapultParam>(), nullptr);
}

TEST(BuffTable, DrawsByWeight)
{
    // The places agree with the remainder by the sum of the weights: 3139097971 % 10 is 1, which
    // falls to the first 5, and % 9 is 4, which falls to the second 3. A sum of zero gives the
    // last place and an empty list -1.
    struct {
        std::vector<int32_t> weights;
        int32_t place; // for the number 3139097971
    } cases[] = {
        {{0, 5, 5}, 1}, {{3, 3, 3}, 1}, {{0, 1}, 0}, {{0, 0, 0}, 2}, {{}, -1},
    };
    for (auto& [weights, place] : cases) {
        CustomRandom2 random(1);
        EXPECT_EQ(BuffEffectConfigLO::RandomList(weights, std::identity(), random), place);
        EXPECT_EQ(random.nextUInt(), 431529176u); // one number was drawn
    }
}

TEST(BuffTable, OffersWhatTheChapterHasUnlocked)
{
    // Rows 4 and 5 have no limitCount and stay on offer however many are owned; row 3 has no
    // weight.
    loadRows({{"BuffEffectConfigLO", R"([{"id":1,"lockChapter":3,"baseWeights":10,"limitCount":1},
        {"id":2,"lockChapter":1,"baseWeights":20,"limitCount":2},{"id":3,"lockChapter":2},
        {"id":4,"lockChapter":3,"baseWeights":40},{"id":5,"lockChapter":3,"baseWeights":50},
        {"id":6,"lockChapter":3,"baseWeights":30,"limitCount":1}])"}});
    struct {
        int32_t chapter, owned;
        const char* offer;
    } cases[] = {
        {2, 0, "2 "}, // one without a weight is never offered
        {1, 0, "2 "},     {1, 2, ""},       {3, 1, "4 5 2 "}, // nothing is drawn
        {3, 0, "6 5 4 "}, {3, 2, "6 5 4 "},                   // too few are open, so all count
    };
    for (auto& [chapter, owned, offer] : cases) {
        // The function stays set after this round of the loop, so it needs its own copy of the
        // count.
        needs::heroBuffCount = [owned = owned](int32_t) { return owned; };
        DungeonMapConfigLO::Chapter group{chapter, {}};
        CustomRandom2 random(1);
        EXPECT_EQ(ids(BuffEffectConfigLO::GetSceneUpgrade(&group, random)), offer) << owned;
    }

    CustomRandom2 random(1);
    // This chapter has id 0, below the lockChapter of each row, so nothing is open.
    DungeonMapConfigLO::Chapter none;
    expectError("章节:0没有查找到对应的奖励被动技能!");
    EXPECT_EQ(ids(BuffEffectConfigLO::GetSceneUpgrade(&none, random)), "");
    expectError("当前无章节数据!");
    EXPECT_EQ(ids(BuffEffectConfigLO::GetSceneUpgrade(nullptr, random)), "");
}

TEST(BuffTable, DrawsASeriesUpToTheLimits)
{
    loadRows({{"BuffEffectConfigLO", R"([{"id":1,"limitCount":2},{"id":2}])"}});
    BuffEffectConfigLO::List pool = {BuffEffectConfigLO::Get(1), BuffEffectConfigLO::Get(2)};
    auto weight = [](auto) { return 50; };
    CustomRandom2 random(7);
    // Row 1 comes twice, which is its limit, while row 2 has none and fills the rest of the six.
    EXPECT_EQ(ids(BuffEffectConfigLO::RandomSkill(pool, 6, weight, random)), "2 1 2 2 2 1 ");
    // The caller's list itself is changed: a row that reaches its limit is taken out.
    EXPECT_EQ(ids(pool), "2 ");

    pool = {BuffEffectConfigLO::Get(1)};
    // Counting starts afresh with each call, and the series ends short of six once the pool is
    // empty.
    EXPECT_EQ(ids(BuffEffectConfigLO::RandomSkill(pool, 6, weight, random)), "1 1 ");
}
