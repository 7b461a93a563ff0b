#include "app/hot/type_table.h"
#include "app/hot_source.h"
#include "app/tables.h"
#include "app/types.h"
#include "config/config_value.h"
#include "config/needs.h"

#include <gtest/gtest.h>

TEST(HotTables, AScriptChoosesTheChannelAndHearsOfEachLoad)
{
    ClientWithTables client;
    registerAppTypes();
    needs::callHot = [](auto type, auto method) {
        qel::RefType(*qel::IL::Help::TryGetTypeByFullName(type)).TryInvokeMethod(method);
    };
    qel::hotMgr::Init(std::make_shared<HotSource>(R"(
        local seen = ''
        return {
            {name = 'hot.hotApp', methods = {
                {'Init', function() ConfigUtility.packType = 'cn' end},
                {'seen', function() return seen end}}},
            {name = 'Hot.ConfigInit', methods = {
                {'LoadAll', function() seen = 'tables ' end, static = true},
                {'LangTo', function()
                    seen = seen .. 'texts ' .. #Config.CsvLoadAll.GetTexts()
                end, static = true}}}})"));
    client.load({{"ConfigValueLO", R"([{"id":"A","content":"all"}])"},
                 {"ConfigValueLO", R"([{"id":"A","content":"china"}])", "cn"},
                 {"ItemConfigLO", R"([{"id":1,"name":"刀"}])"}});
    ConfigUtility::LangTo();
    EXPECT_EQ(Config::ConfigValueLO::Get("A")->content, "china");
    EXPECT_EQ(qel::hotMgr::refType.InvokeMethod("seen"), Any("tables texts 2")); // "" is one
    qel::hotMgr::ReleaseAll();
    ConfigUtility::packType.clear();
}
