#pragma once
#include "app/hot/ref_type.h"
#include "app/module/module_base.h"

namespace TQ {

/// A feature of the hot-fix assembly: its object gets this module and hears of its life.
///
///     {name = "Hot.GuildModule", base = "Hot.ModuleBase",
///      attributes = {{"AutoRegModule"}, {"NetModule", 51}},
///      constructors = {{"TQ.HotModule", function(self, module) end}},
///      methods = {{"Awake", function(self) end}, {"OnServerSync", function(self, data) end},
///                 {"Release", function(self) end}}}
///
///     module:Send(2, {day = 3}, function(reply) if reply.code == 0 then ... end end)
///     module:Subscribe("OnRefreshSign", function() ... end)
class HotModule final : public ModuleBase {
public:
    explicit HotModule(const std::string& fullname);

    void OnAwake() override;
    void OnServerSync(const Any& data) override;
    void OnRelease() override;

    // What features in C++ do themselves:
    void Send(int32_t cmdid, const Any& data, std::function<void(const Any& reply)> callback);
    void Subscribe(EventID event, std::function<void(const Any& argument)> handler);

    qel::RefType refType;

    REFLECT_DERIVED(HotModule, ModuleBase, refType, Send, Subscribe)
};

} // namespace TQ
