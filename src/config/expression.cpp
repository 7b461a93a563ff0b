/*
 * Turns the text of a formula into a tree of nodes and computes its value in doubles. InitConfig
 * runs Parser, which puts the parts into postfix order, and treeOf then folds that list into one
 * root, which the Expression shares as const. GetValue walks down from the root and asks an IParam
 * for variables and functions. DefaultParam stands between the tree and the caller's set: it adds
 * max and min and lets a variable that can't be had count as 0.
 */
#include "config/expression.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"

namespace Config {
namespace {

// Node::GetValue and Node::toString call themselves for each level of the tree, so its depth
// bounds their use of the stack. Long sums count too, as each further plus wraps the tree so far
// in one more level.
constexpr int deepest = 500;

struct Operator {
    OptType type;
    std::string_view symbol;
    int priority; // 0: none, and asking for it is an error
};
// The rows must stand in the order of the values of OptType, because priorityOf and toString use
// the type as the index. tokenOf searches by symbol instead and finds just those of one character
// here.
constexpr Operator operators[] = {
    {OptType::Null, "", 0},        {OptType::Add, "+", 1},        {OptType::Sub, "-", 1},
    {OptType::Mul, "*", 2},        {OptType::Div, "/", 2},        {OptType::Left, "(", 100},
    {OptType::Right, ")", 0},      {OptType::Value, "", 0},       {OptType::Func, "", 3},
    {OptType::Condition, "?", 1},  {OptType::Condition1, ":", 1}, {OptType::Less, "<", 1},
    {OptType::LessEqual, "<=", 1}, {OptType::Greater, ">", 1},    {OptType::GreaterEqual, ">=", 1},
    {OptType::Equal, "==", 1},     {OptType::Comma, ",", 3},      {OptType::And, "&&", 0},
    {OptType::BitAnd, "&", 0},     {OptType::Or, "||", 0},        {OptType::BitOr, "|", 0},
};

/// Puts operands and operators into the order in which they are applied.
class Parser {
public:
    explicit Parser(std::string_view text) : text_(text) {}

    std::vector<Node> postfix()
    {
        while (at_ < text_.size()) {
            char symbol = text_[at_++];
            // Blanks are dropped even inside an operand, so "1 0" reads as 10.
            if (symbol == ' ')
                continue;
            if (OptType token = tokenOf(symbol); token == OptType::Null)
                operand_ += symbol;
            else
                take(token, symbol);
        }
        // The last operand has no token after it that would end it.
        endOperand();
        // A group that was left open comes out here as well, as an operator of type Left, which
        // treeOf then refuses.
        while (!waiting_.empty())
            apply();
        return std::move(output_);
    }

private:
    OptType tokenOf(char symbol)
    {
        switch (symbol) {
        case '<':
            return follows('=') ? OptType::LessEqual : OptType::Less;
        case '>':
            return follows('=') ? OptType::GreaterEqual : OptType::Greater;
        case '&':
            return follows('&') ? OptType::And : OptType::BitAnd;
        case '|':
            return follows('|') ? OptType::Or : OptType::BitOr;
        case '=':
            return follows('=') ? OptType::Equal : throw BadFormula(std::string(text_));
        }
        for (auto& known : operators)
            if (known.symbol == std::string_view(&symbol, 1))
                return known.type;
        return OptType::Null;
    }

    // Consumes the next character just when it is the wanted one. It has to follow at once: "< ="
    // gives Less and then throws at the lone equals sign. The end of the text throws too, since an
    // operator can't be last.
    bool follows(char wanted)
    {
        if (at_ == text_.size())
            throw BadFormula(std::string(text_));
        if (text_[at_] != wanted)
            return false;
        ++at_;
        return true;
    }

    void take(OptType token, char symbol)
    {
        bool hasOperand = endOperand();
        if (!hasOperand && (token == OptType::Add || token == OptType::Sub)) {
            // In "2*-3" the star has ended the operand 2, so the minus finds none and starts the
            // operand "-3".
            operand_ = symbol; // the sign of what follows
        } else if (token == OptType::Right) {
            closeGroup();
        } else if (token == OptType::Left) {
            waiting_.push_back(token);
            // Func goes above the bracket and so belongs to the group. In "max(a,b)" the comma
            // applies it after the first argument, and the closing bracket applies the comma: the
            // output is max, a, Func, b, Comma.
            if (hasOperand) // it was the name of a function
                waiting_.push_back(OptType::Func);
        } else {
            // The last waiting operator goes first if it binds at least as tightly: "8-3-2"
            // becomes 8 3 - 2 -, which is 3. In "1+2*3" the plus keeps waiting and the output is 1
            // 2 3 * +. An open bracket stops this.
            if (!waiting_.empty() && waiting_.back() != OptType::Left &&
                priorityOf(waiting_.back()) >= priorityOf(token))
                apply();
            waiting_.push_back(token);
        }
    }

    bool endOperand()
    {
        if (operand_.empty())
            return false;
        Node node{OptType::Value};
        // Text made up of digits, dots and signs alone is a number, and 0 if it does not parse.
        // Any other text is the name of a variable or function.
        if (operand_.find_first_not_of("0123456789.-+") == std::string::npos)
            node.number = parseNumber<double>(operand_).value_or(0);
        else
            node.name = operand_;
        output_.push_back(std::move(node));
        operand_.clear();
        return true;
    }

    void apply()
    {
        output_.push_back({waiting_.back()});
        waiting_.pop_back();
    }

    void closeGroup()
    {
        while (!waiting_.empty() && waiting_.back() != OptType::Left)
            apply();
        // No open bracket was found, so there is a closing one too many.
        if (waiting_.empty())
            throw BadFormula(std::string(text_));
        waiting_.pop_back();
    }

    int priorityOf(OptType type) const
    {
        // The logical and bit operators have no priority, so their sides need brackets if they
        // hold operators. "(a<b)&&(c<d)" compares no priorities at the && and works, while
        // "a<b&&c" asks for that of && and throws.
        int priority = operators[int(type)].priority;
        return priority ? priority : throw BadFormula(std::string(text_));
    }

    std::string_view text_;
    size_t at_ = 0;
    std::string operand_;
    std::vector<OptType> waiting_;
    std::vector<Node> output_;
};

void checkFormula(bool good, const char* fault)
{
    if (!good)
        throw BadFormula(fault);
}

void addOperand(Node& node, Node operand)
{
    // Checked at each step of the building, so a tree that is too deep is refused before anything
    // walks it.
    node.depth = std::max(node.depth, operand.depth + 1);
    checkFormula(node.depth <= deepest, "nested too deeply");
    node.operands.push_back(std::move(operand));
}

Node combined(OptType type, Node left, Node right)
{
    switch (type) {
    case OptType::Func:
        checkFormula(left.type == OptType::Value && !left.name.empty(), "no name of a function");
        // The node of the name becomes the call itself: it keeps its name and takes the first
        // argument as operand. Each comma then adds one more to the same node.
        left.type = type;
        break;
    case OptType::Comma:
        checkFormula(left.type == OptType::Func, "comma outside of a function");
        break;
    case OptType::Condition1:
        checkFormula(left.type == OptType::Condition, "colon without a question mark");
        // The question mark has made a node of the condition and the first branch, and the colon
        // adds the second. A further colon replaces it: "a?b:c:d" keeps a, b and d.
        left.operands.resize(2);
        break;
    default: {
        checkFormula(type != OptType::Left, "type:Left");
        Node node{type};
        addOperand(node, std::move(left));
        left = std::move(node);
    }
    }
    addOperand(left, std::move(right));
    return left;
}

Node treeOf(std::vector<Node> postfix)
{
    std::vector<Node> stack;
    auto pop = [&] {
        checkFormula(!stack.empty(), "an operand is missing");
        Node node = std::move(stack.back());
        stack.pop_back();
        return node;
    };
    for (Node& node : postfix) {
        if (node.type == OptType::Value) {
            stack.push_back(std::move(node));
            continue;
        }
        // The right operand was written last and so lies on top. Swapping these two lines would
        // turn a-b into b-a.
        Node right = pop();
        Node left = pop();
        stack.push_back(combined(node.type, std::move(left), std::move(right)));
    }
    return pop();
}

struct MaxFun : IFunc {
    double Execute(const std::vector<Node>& paramList, const IParam& param) const override
    {
        // With fewer than two arguments at() throws, and callFunction logs that and passes it on.
        // Arguments after the second are not looked at.
        return std::max(paramList.at(0).GetValue(param), paramList.at(1).GetValue(param));
    }
};

struct MinFun : IFunc {
    double Execute(const std::vector<Node>& paramList, const IParam& param) const override
    {
        return std::min(paramList.at(0).GetValue(param), paramList.at(1).GetValue(param));
    }
};

/// The caller's set, with the functions that every formula knows.
struct DefaultParam : IParam {
    explicit DefaultParam(const IParam* agent) : agent(agent) {}

    double GetValue(std::string_view name) const override
    {
        if (!agent) {
            Log::Error("param name:{0} not find!", name);
            return 0;
        }
        try {
            return agent->GetValue(name);
        } catch (const std::exception& error) {
            Log::Exception(error);
            return 0;
        }
    }

    const IFunc* GetFunction(std::string_view name) const override
    {
        static const MaxFun max;
        static const MinFun min;
        // The caller's own functions are asked first, so they can take the place of max and min.
        // The built-in ones are static because the pointer is used after the return.
        if (auto own = agent ? agent->GetFunction(name) : nullptr)
            return own;
        if (name == "max")
            return &max;
        if (name == "min")
            return &min;
        Log::Error("fun:{0} not find!", name);
        return nullptr;
    }

    const IParam* agent;
};

double callFunction(const Node& call, const IParam& param)
{
    try {
        auto function = param.GetFunction(call.name);
        checkFormula(function, "no such function");
        // The function gets the operands as nodes and computes those that it needs. In nested
        // calls a failure is logged once at each level on its way out.
        return function->Execute(call.operands, param);
    } catch (const std::exception& error) {
        Log::Exception(error);
        Log::Error("fun:{0}", call.toString());
        throw;
    }
}

double choose(const Node& condition, const IParam& param)
{
    // Anything but 0 picks operand 1, and 0 picks operand 2. The other branch is not computed, so
    // a condition without a colon throws just when its second branch is wanted.
    size_t branch = condition.operands[0].GetValue(param) != 0 ? 1 : 2;
    checkFormula(branch < condition.operands.size(), "the condition has no second branch");
    return condition.operands[branch].GetValue(param);
}

// Comparisons give 1 or 0, so they can serve as a condition or a factor. Division stays in
// doubles, as 7/2 is 3.5, while the bit operators work on 32-bit integers: 6&3 is 2.
double compute(OptType type, double left, double right)
{
    switch (type) {
    case OptType::Add:
        return left + right;
    case OptType::Sub:
        return left - right;
    case OptType::Mul:
        return left * right;
    case OptType::Div:
        return left / right;
    case OptType::Less:
        return left < right;
    case OptType::LessEqual:
        return left <= right;
    case OptType::Greater:
        return left > right;
    case OptType::GreaterEqual:
        return left >= right;
    case OptType::Equal:
        return left == right;
    case OptType::BitAnd:
        return saturate<int32_t>(left) & saturate<int32_t>(right);
    case OptType::BitOr:
        return saturate<int32_t>(left) | saturate<int32_t>(right);
    default:
        throw BadFormula("no operator");
    }
}

} // namespace

double Node::GetValue(const IParam& param) const
{
    switch (type) {
    case OptType::Value:
        return name.empty() ? number : param.GetValue(name);
    case OptType::Func:
        return callFunction(*this, param);
    case OptType::Condition:
        return choose(*this, param);
    case OptType::And:
        // The right side is computed just when the left one does not settle the result, which is
        // why this does not go through compute.
        return operands[0].GetValue(param) != 0 && operands[1].GetValue(param) != 0;
    case OptType::Or:
        return operands[0].GetValue(param) != 0 || operands[1].GetValue(param) != 0;
    default:
        // Kept in a variable so that the left side is computed first; C++ leaves the order of two
        // arguments in one call open.
        double left = operands[0].GetValue(param);
        return compute(type, left, operands[1].GetValue(param));
    }
}

std::string Node::toString() const
{
    if (type == OptType::Value)
        return name.empty() ? numberText(number) : name;
    std::vector<std::string> parts;
    for (auto& operand : operands)
        parts.push_back(operand.toString());
    if (type == OptType::Condition)
        return filled("({0} ? {1} : {2})", parts[0], parts[1],
                      parts.size() > 2 ? parts[2] : "null");
    if (type != OptType::Func)
        return filled("({0} {1} {2})", parts[0], operators[int(type)].symbol, parts[1]);
    std::string arguments;
    for (auto& part : parts)
        arguments += (arguments.empty() ? "" : ",") + part;
    // A call with more than three arguments is shown with empty brackets.
    return filled("{0}({1})", name, parts.size() <= 3 ? arguments : "");
}

Expression Expression::InitConfig(std::string_view text)
{
    HOTFIX_STATIC(InitConfig, text);
    if (text.empty())
        return {};
    // A fault found by Parser leaves this call as BadFormula. One found by treeOf is logged, and
    // the result is an Expression without a tree, for which GetValue throws.
    auto postfix = Parser(text).postfix();
    try {
        return {std::make_shared<const Node>(treeOf(std::move(postfix)))};
    } catch (const BadFormula& error) {
        Log::Error("表达式:{0} 解析出错!", text);
        Log::Exception(error);
        return {};
    }
}

double Expression::GetValue(const IParam* param) const
{
    HOTFIX(GetValue, param);
    checkFormula(isVaild(), "the formula is invalid");
    return exp->GetValue(DefaultParam(param));
}

std::string Expression::toString() const
{
    HOTFIX(toString);
    return filled("exp:{0}", exp ? exp->toString() : "null");
}

double Expression::NormalParam::Func::Execute(const std::vector<Node>& paramList,
                                              const IParam& param) const
{
    try {
        // A failure in a function added by AddFunc counts as 0 and the rest of the formula is
        // still computed, whereas one in max or min ends the computation.
        return ParamFunc::Execute(paramList, param);
    } catch (const std::exception& error) {
        Log::Exception(error);
        return 0;
    }
}

void Expression::NormalParam::AddParam(const std::string& name, std::function<double()> getter)
{
    HOTFIX(AddParam, name, getter);
    // A name that is taken throws, and the getter added first stays.
    checkFormula(GetParam.emplace(name, std::move(getter)).second, "the variable is there already");
}

void Expression::NormalParam::AddFunc(const std::string& name, ParamFunc::Function function)
{
    HOTFIX(AddFunc, name, function);
    checkFormula(GetFunc.emplace(name, Func(std::move(function))).second, "the function is there already");
}

double Expression::NormalParam::GetValue(std::string_view name) const
{
    HOTFIX(GetValue, name);
    try {
        // The getter runs anew each time the variable is met. If it throws, the value is 0 as for
        // an unknown name, and both messages are logged.
        if (auto getter = GetParam.find(name); getter != GetParam.end())
            return getter->second();
    } catch (const std::exception& error) {
        Log::Exception(error);
    }
    Log::Error("param:{0} not find!", name);
    return 0;
}

const IFunc* Expression::NormalParam::GetFunction(std::string_view name) const
{
    HOTFIX(GetFunction, name);
    auto function = GetFunc.find(name);
    // The pointer leads into GetFunc, so the entry must outlive its use. Null is no error here: it
    // lets DefaultParam go on to max and min.
    return function == GetFunc.end() ? nullptr : &function->second;
}

} // namespace Config
