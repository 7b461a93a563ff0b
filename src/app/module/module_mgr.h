#pragma once
#include "app/module/module_factory.h"

namespace TQ {

/// Who can make modules, by the names of their classes.
class ModuleFactoryMgr {
public:
    /// The client's features, and after them those of the hot-fix assembly.
    void RegAuto();
    /// Throws if the name is taken.
    void RegType(ModuleFactory factory);
    template <class M>
    void Reg()
    {
        RegType(module<M>());
    }
    /// Takes the place of a feature whose class has the same name.
    void RegHot(const std::string& type, int16_t id, const std::string& fullname);
    void ForEach(const std::function<void(const ModuleFactory&)>& action);

    OrderedMap<std::string, ModuleFactory> ModuleFactorys;

private:
    void RegHotModules();

    REFLECT(ModuleFactoryMgr, ModuleFactorys, RegAuto)
};

/// Owns the live modules: one object a feature, made anew at every login.
class ModuleMgr : public Referable {
public:
    explicit ModuleMgr(LoginSocket& loginSocket);

    void Start();
    /// The released ones live on until the end of the frame: one of them may be the caller.
    void ReleaseAll();
    /// For the modules that follow after a lost line.
    Keepsakes Keep() const;
    /// Hands the login snapshot out: all modules in it are synced first, then all are started. A
    /// module that begins another login meanwhile ends it.
    void Sync(const OrderedMap<int16_t, Any>& content);

    /// Null if there is none.
    Ptr<IModule> GetModule(int16_t type) const;
    /// The same, with an error in the log.
    Ptr<IModule> GetModuleByID(int16_t id) const;
    template <class M>
    Ptr<M> GetModule() const
    {
        auto module = cast<M>(GetModule(M::MODULE));
        if (!module)
            Log::Error("module:{0} not find!", typeName<M>());
        return module;
    }
    void ForEach(const std::function<void(IModule&)>& action) const;

    static inline Ref<ModuleMgr> current; // the newest one

    ModuleFactoryMgr moduleMgr;
    OrderedMap<int16_t, Shared<IModule>> Modules;

private:
    void create(const ModuleFactory& factory);

    LoginSocket& loginSocket_;
    Run session_; // of the live modules

    REFLECT(ModuleMgr, Modules, Start, ReleaseAll, GetModuleByID, current, moduleMgr)
};

} // namespace TQ
