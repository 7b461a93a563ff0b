/*
 * Checks two kinds of text that depend on the server: messages for result codes, and posts whose
 * places are filled with sent data. isHandle returns the text to show, or nothing when the module
 * shows its own message. ToHBContent replaces places such as $PLAYER[0]$ by the entry of that
 * list, and logs an error where the data does not fit.
 */
#include "config/lang.h"
#include "config/needs.h"
#include "config/records/content/net_result_code.h"
#include "config/records/content/post.h"
#include "config/records/load_rows.h"
#include "config/rewards.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace Config;
using TQ::NetProto::RewardType;

TEST(ResultCodes, AreShownUnlessTheModuleSpeaksForItself)
{
    loadRows({{"NetResultCodeLO", R"([
        {"id":-1,"content":"shown","desc":"other"}, {"id":-2,"desc":"desc"}, {"id":-3},
        {"id":-4,"content":"&","desc":"desc"}, {"id":-5,"content":"&21","desc":"desc"},
        {"id":-6,"content":"&21:3&33&word","desc":"desc"}, {"id":-7,"content":"&word"},
        {"id":-8,"content":"&21:x","desc":"desc"}])"}});
    // Content beginning with & is a filter and not a text, so desc is shown where the filter does
    // not match. For -6, module 21 is silent with command 3 but not with 4, and module 33 with any
    // command; the word is ignored. A filter that names no module, as in -4 and -7, silences the
    // message.
    struct {
        int32_t code;
        int16_t module, command;
        std::optional<std::string> text;
    } cases[] = {
        {-1, 21, 3, "shown"},      {-2, 21, 3, "desc"},       {-3, 21, 3, ""},
        {-4, 21, 3, std::nullopt}, {-5, 21, 3, std::nullopt}, {-5, 22, 3, "desc"},
        {-6, 21, 3, std::nullopt}, {-6, 21, 4, "desc"},       {-6, 33, 4, std::nullopt},
        {-7, 21, 3, std::nullopt},
    };
    for (int i = 0; i < 2; ++i) { // a change of language reads the filters anew
        for (auto& [code, module, command, text] : cases)
            EXPECT_EQ(NetResultCodeLO::Get(code)->isHandle(module, command), text)
                << code << " " << module;
        CsvLoadAll::LangTo();
    }
    expectError("code:-8 content:&21:x init error!");
    expectError("x is no id");
    // A filter that cannot be read counts as no match, so desc is shown on the second call as on
    // the first.
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(NetResultCodeLO::Get(-8)->isHandle(21, 3), "desc");
}

namespace {

/// A player's name as messages bring it.
struct Sender {
    std::string name;
    int64_t id = 0;
    REFLECT(Sender, name, id)
};

} // namespace

TEST(Posts, AreFilledWithWhatTheServerSends)
{
    needs::rewardName = [](auto& reward) -> std::optional<std::string> {
        if (reward.type == RewardType::ITEM)
            return filled("item {0}", reward.code);
        return std::nullopt;
    };
    AnyMap gold{{"type", 1}, {"code", 0}}, sword{{"type", 2}, {"code", 7}, {"amount", 3}};
    // The lists differ in type on purpose: a map and a reflected struct both give a player's name,
    // and a typed vector serves as well as a list of mixed values.
    PostConfigLO::Data data{{"PLAYER", AnyList{AnyMap{{"name", "Ann"}}, Sender{"Bob"}, 5}},
                            {"REWARD", AnyArray{sword, "no reward"}},
                            {"LEVEL", std::vector<int32_t>{30}},
                            {"TEXT", "no list"}};
    // A missing key or index leaves nothing in the place, while an entry of the wrong kind is
    // written as it is, such as 5 for a player. Dollar signs and brackets that do not form a place
    // stay in the text, so prices survive.
    struct {
        const char* text;
        const char* filled;
        const char* error;
    } cases[] = {
        {"", "", {}},
        {"no place, 5$", "no place, 5$", {}},
        {"$PLAYER[0]$$REWARD[0]$!", "Annitem 7!", {}},
        {"$PLAYER[1]$ at $LEVEL[0]$", "Bob at 30", {}},
        {"a$LEVEL[1]$b", "ab", "数据不存在$LEVEL[1]$"},
        {"a$LEVEL[-1]$b", "ab", "数据不存在$LEVEL[-1]$"},
        {"a$NONE[0]$b", "ab", "模板不存在key:NONE"},
        {"a$TEXT[0]$b", "ab", "数据解析失败:no list"},
        {"a$$b", "a$$b", {}},
        {"$4.99 for [1] and $9.99 [new]$PLAYER[0]$", "$4.99 for [1] and $9.99 [new]Ann", {}},
        {"送$5，[新]$PLAYER[0]$", "送$5，[新]Ann", {}},
        {"$PLAYER[2]$", "5", "PLAYER 解析失败"},
        {"$REWARD[1]$", "no reward", "REWARD 解析失败"},
    };
    for (auto& [text, filled, error] : cases) {
        if (error)
            expectError(error);
        EXPECT_EQ(PostConfigLO::ToHBContent(text, data), filled) << text;
    }
    // An index that is no number throws, unlike 1 or -1, which are merely logged as missing.
    EXPECT_THROW(PostConfigLO::ToHBContent("$LEVEL[x]$", data), std::runtime_error);
}
