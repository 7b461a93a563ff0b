#pragma once
#include "engine/reflection/any.h"

/// Small formulas over named variables, as tables hold them.
///
///     auto damage = Config::Expression::InitConfig("level*10+max(level,5)");
///     damage.GetValue(&param);
///
/// The rules that decide what a text means are the tables' own: at most one waiting operator is
/// applied when the next one arrives, so "10-2*3+1" is 10-(2*3+1), and a sign behind an operator
/// or a closing parenthesis belongs to the number that follows.
namespace Config {

enum class OptType : int32_t {
    Null,
    Add,
    Sub,
    Mul,
    Div,
    Left,
    Right,
    Value,
    Func,
    Condition,
    Condition1,
    Less,
    LessEqual,
    Greater,
    GreaterEqual,
    Equal,
    Comma,
    And,
    BitAnd,
    Or,
    BitOr
};

/// A text that is no formula, or one that cannot be worked out.
class BadFormula : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class IParam;

/// One operator with its operands, or a value: a number, or the name of a variable.
struct Node {
    OptType type = OptType::Null;
    std::string name; // of a variable or function
    double number = 0;
    std::vector<Node> operands; // of a condition: the test, then the branches
    int depth = 1;

    double GetValue(const IParam& param) const;
    std::string toString() const;
};

/// A function that formulas call. It works out the arguments that it needs.
class IFunc {
public:
    virtual ~IFunc() = default;
    virtual double Execute(const std::vector<Node>& paramList, const IParam& param) const = 0;
};

/// The variables and functions that a formula is worked out with.
class IParam {
public:
    virtual ~IParam() = default;
    virtual double GetValue(std::string_view name) const = 0;
    virtual const IFunc* GetFunction(std::string_view name) const = 0;
};

/// A parsed formula. Copies share their tree.
struct Expression {
    Shared<const Node> exp;

    bool isVaild() const { return exp != nullptr; }
    double GetValue(const IParam* param = nullptr) const;
    std::string toString() const;

    /// A text with a wrong character or operator throws; one whose parts do not fit together is
    /// logged and gives an invalid expression.
    static Expression InitConfig(std::string_view text);
    static Expression ReaderBinary(std::string_view text) { return InitConfig(text); }

    class NormalParam;
};

/// A function made of a callable.
struct ParamFunc : IFunc {
    using Function = std::function<double(const std::vector<Node>&, const IParam&)>;

    explicit ParamFunc(Function function) : function(std::move(function)) {}
    double Execute(const std::vector<Node>& paramList, const IParam& param) const override
    {
        return function(paramList, param);
    }

    Function function;
};

/// The ready-made set of variables and functions.
class Expression::NormalParam : public IParam {
public:
    /// A function whose failure is logged and counts as 0.
    struct Func : ParamFunc {
        using ParamFunc::ParamFunc;
        double Execute(const std::vector<Node>& paramList, const IParam& param) const override;
    };

    /// Adding a name twice throws.
    void AddParam(const std::string& name, std::function<double()> getter);
    void AddFunc(const std::string& name, ParamFunc::Function function);

    double GetValue(std::string_view name) const override;
    const IFunc* GetFunction(std::string_view name) const override;

    OrderedMap<std::string, std::function<double()>> GetParam;
    OrderedMap<std::string, Func> GetFunc;
};

} // namespace Config
