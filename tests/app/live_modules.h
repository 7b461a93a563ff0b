#pragma once
#include "app/module/module_mgr.h"
#include "app/needs.h"

/// Modules with a connection that nobody answers.
struct LiveModules {
    explicit LiveModules(std::vector<TQ::ModuleFactory> features)
    {
        needs::features = [features] { return features; };
    }
    void start()
    {
        modules.moduleMgr.RegAuto();
        modules.Start();
    }

    MsgDispatcher mainDispatcher;
    TQ::NetDispatcher netDispatcher;
    qTimer::TimerMgr mainTimer;
    TQ::NetMgr netMgr;
    TQ::LoginSocket socket{netMgr, netDispatcher, mainDispatcher, mainTimer};
    TQ::ModuleMgr modules{socket};
};
