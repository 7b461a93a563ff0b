#pragma once
#include "config/records/content/guide.h"

namespace TQ {

/// How the player carries out one kind of step; whoever shows the steps runs it.
class IGuideOperat {
public:
    virtual ~IGuideOperat() = default;
    virtual void Run(const Config::GOperat& go, std::function<void(bool)> onend) = 0;
    virtual void Cannel() = 0;
};

/// The player clicks the element.
class ClickGuideOperat final : public IGuideOperat {
public:
    void Run(const Config::GOperat& go, std::function<void(bool)> onend) override;
    void Cannel() override {}

    Config::GOperat go;
    std::function<void(bool)> onend;
};

/// Makes the operations by the names that the tables use.
class GOperatFactory {
public:
    using Creator = std::function<std::unique_ptr<IGuideOperat>()>;

    /// Refuses a name that is taken.
    template <class Operat>
    static void Reg(const std::string& type)
    {
        Add(type, std::make_unique<Operat>);
    }
    /// Null, with an error in the log, for a name that nobody has.
    static std::unique_ptr<IGuideOperat> Create(const std::string& type);

private:
    static void Add(const std::string& type, Creator creator);

    static inline std::map<std::string, Creator> factorys = {
        {"click", std::make_unique<ClickGuideOperat>}};
};

} // namespace TQ
