/*
 * Pins how formulas are parsed, grouped, worked out and written back, and how they fail. Some bad
 * texts throw while they are parsed, others log an error and give an invalid formula, and unknown
 * names show up only when a value is asked for.
 */
#include "config/expression.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using Config::Expression;

namespace {

struct Variables : Expression::NormalParam {
    Variables()
    {
        AddParam("x", [] { return 2.0; });
        AddParam("zero", [] { return 0.0; });
        // This name and the next look like a negation and a number but are found as variables:
        // 3*-b gives 3*5 = 15, and 1.5e2 gives 7 rather than 150.
        AddParam("-b", [] { return 5.0; });
        AddParam("1.5e2", [] { return 7.0; });
        AddParam("broken", []() -> double { throw std::runtime_error("broken getter"); });
        AddFunc("twice",
                [](auto& paramList, auto& param) { return 2 * paramList.at(0).GetValue(param); });
    }
};

} // namespace

TEST(Expression, WorksFormulasOut)
{
    struct {
        const char* text;
        double value;
        // What toString() writes after exp:, which shows the grouping. It is not that of school
        // algebra: 10-2*3+1 becomes 10-((2*3)+1) = 3, and 2>1+1 becomes (2>1)+1 = 2. Operands of &
        // and | lose their fractions first, so 7.9&-2.9 is 7&-2 = 6; infinity counts there as
        // 2147483647 and 0/0 as 0.
        const char* form;
    } cases[] = {
        {"1+2*3", 7, "(1 + (2 * 3))"},
        {"(1+2)*3", 9, "((1 + 2) * 3)"},
        {"10-4-3", 3, "((10 - 4) - 3)"},
        {"10-2*3+1", 3, "(10 - ((2 * 3) + 1))"},
        {"2>1+1", 2, "((2 > 1) + 1)"},
        {"-5+2", -3, "(-5 + 2)"},
        {"3*-2", -6, "(3 * -2)"},
        {"+.5 * 4", 2, "(0.5 * 4)"},
        {"max(2,3)-1", -1, "-1"},
        {"max(2,3,1)", 3, "max(2,3,1)"},
        {"min(2,3)", 2, "min(2,3)"},
        {"x>1?5:6", 5, "((x > 1) ? 5 : 6)"},
        {"zero>1?5:6", 6, "((zero > 1) ? 5 : 6)"},
        {"(x>0)&&(zero>0)", 0, "((x > 0) && (zero > 0))"},
        {"zero||x", 1, "(zero || x)"},
        {"7.9&-2.9", 6, "(7.9 & -2.9)"},
        {"(1/0)|0", 2147483647, "((1 / 0) | 0)"},
        {"(0/0)|1", 1, "((0 / 0) | 1)"},
        {"3*-b", 15, "(3 * -b)"},
        {"1.5e2", 7, "1.5e2"},
        {"1.2.3", 0, "0"},
        {"twice(x)", 4, "twice(x)"},
        {"twice(1,2,3,4)", 2, "twice()"},
        {"3==3", 1, "(3 == 3)"},
        {"2<=1", 0, "(2 <= 1)"},
        {"2>=2", 1, "(2 >= 2)"},
    };
    Variables param;
    for (auto& [text, value, form] : cases) {
        auto formula = Expression::InitConfig(text);
        ASSERT_TRUE(formula.isVaild()) << text;
        EXPECT_EQ(formula.GetValue(&param), value) << text;
        EXPECT_EQ(formula.toString(), std::string("exp:") + form);
    }
}

TEST(Expression, RefusesWhatIsNoFormula)
{
    // These throw from InitConfig() itself, unlike the texts further down, which give a formula
    // that is not valid.
    for (auto text : {"a=1", "a>0&&b>0", "1)", "1<", "a&", "1|"})
        EXPECT_THROW(Expression::InitConfig(text), Config::BadFormula) << text;

    // One and 499 times +1 make 500 operands, which still parse and add up to 500. The same text
    // with one more +1 is refused below, so the limit lies exactly there.
    std::string sum = "1";
    for (int i = 0; i < 499; ++i)
        sum += "+1";
    EXPECT_EQ(Expression::InitConfig(sum).GetValue(), 500);

    allowError("an operand is missing");
    allowError("nested too deeply");
    allowError("comma outside of a function");
    allowError("no name of a function");
    allowError("type:Left");
    allowError("colon without");
    for (std::string text : {"1+", "(1+2", "max(1+2,3)", "max()", "5(3)", "1:2", "*"}) {
        expectError("表达式:" + text + " 解析出错!");
        EXPECT_FALSE(Expression::InitConfig(text).isVaild()) << text;
    }
    expectError("表达式:1+1+1");
    EXPECT_FALSE(Expression::InitConfig(sum + "+1").isVaild());
    EXPECT_FALSE(Expression::InitConfig("").isVaild());
    EXPECT_EQ(Expression().toString(), "exp:null");
    EXPECT_THROW(Expression().GetValue(), Config::BadFormula);
}

TEST(Expression, CountsUnknownVariablesAsZeroAndFailsOnUnknownFunctions)
{
    Variables param;
    expectError("param name:level not find!");
    // Without a param there is nothing to look level up in; it counts as 0, and 0+1 = 1.
    EXPECT_EQ(Expression::InitConfig("level+1").GetValue(), 1);
    expectError("param:level not find!");
    EXPECT_EQ(Expression::InitConfig("level+1").GetValue(&param), 1);
    expectError("broken getter");
    expectError("param:broken not find!");
    // A getter that throws is treated like an unknown variable: its own message is logged, then
    // the value counts as 0.
    EXPECT_EQ(Expression::InitConfig("broken+1").GetValue(&param), 1);

    expectError("fun:power not find!");
    expectError("no such function");
    expectError("fun:power(2)");
    EXPECT_ANY_THROW(Expression::InitConfig("power(2)").GetValue(&param));
    expectError("fun:max(2)");
    allowError("range_check");
    EXPECT_ANY_THROW(Expression::InitConfig("max(2)").GetValue());
    EXPECT_THROW(Expression::InitConfig("0?1").GetValue(), Config::BadFormula);
    EXPECT_THROW(param.AddParam("x", nullptr), Config::BadFormula);
}
