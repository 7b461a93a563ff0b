#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/system.h"

namespace TQ {

/// The requests about the server itself.
class SystemFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 0;
    enum : int16_t {
        REQUEST_DESCRIPTION = 1,
        COMMAND_SYSTEM_TIME,
        MD5_DESCRIPTION,
        PUSH_SYSTEM_TIME = -1,
        PUSH_ZERO_HOUR = -2,
        PUSH_FIVE_HOUR = -3,
        PUSH_OPEN_SERVER = -4
    };

    // The schema of all messages; the connection itself asks for it too.
    void send_requestDescription(std::function<void(const Bytes&)> onReply);
    void send_md5Description(std::function<void(const std::string&)> onReply);
    void send_getSystemTime(std::function<void(const DateTime&)> onReply);

    REFLECT_DERIVED(SystemFacade, ModuleBase)
};

} // namespace TQ
