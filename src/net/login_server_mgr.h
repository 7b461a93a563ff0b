#pragma once
#include "engine/reflection/hotfix.h"
#include "foundation/scene/singleton.h"
#include "net/http_request_helper.h"

namespace TQ {

/// A game server as the account login lists it.
class ServerData {
public:
    /// The host; empty if there is none.
    std::string Ip() const;
    /// 0 if there is none.
    int32_t Port() const;
    bool IsEquals(const ServerData& other) const;

    int32_t id = 0;
    std::string name;
    std::string address; // host:port
    int32_t states = 0;  // a LoginServerMgr::ServerState
    bool isRecommended = false;
    std::optional<int64_t> startTime; // of its opening, in ticks
    std::string ip;                   // wins over the address, as does the port
    int32_t port = 0;
    REFLECT(ServerData, id, name, address, states, isRecommended, startTime, ip, port)
};

/// Where the player has played before.
struct LoginRecord {
    int32_t serverId = 0;
    int64_t loginTime = 0;
    std::string name;
    int32_t level = 0;
    std::string sex;
    REFLECT(LoginRecord, serverId, loginTime, name, level, sex)
};

struct UpdateNoticeVo {
    std::string name;
    std::string param;
    std::string content;
    int64_t start = 0;
    int64_t end = 0;
    int64_t createTime = 0;
    REFLECT(UpdateNoticeVo, name, param, content, start, end, createTime)
};

/// What the account login brings: the sign for the game server, the servers, the notices.
struct LoginServerInfo {
    int64_t id = 0;
    int32_t oid = 0;
    std::string account;
    std::string gameSign;
    std::vector<LoginRecord> records;
    std::vector<Shared<ServerData>> servers;
    int64_t timestamp = 0; // of the reply, in ticks
    bool forceUpdate = false;
    std::string downloadAddress;
    std::vector<UpdateNoticeVo> updateNotices;
    std::string others;
    REFLECT(LoginServerInfo, id, oid, account, gameSign, records, servers, timestamp, forceUpdate,
            downloadAddress, updateNotices, others)
};

struct LoginResultS2C {
    int32_t code = 0; // 0 or one of LoginErrorTips
    Shared<LoginServerInfo> content;
    REFLECT(LoginResultS2C, code, content)
};

/// A hundred servers with consecutive ids.
struct ServerAreaData {
    Shared<ServerData> GetByServerId(int32_t serverId) const;

    int32_t index = 0;
    std::string name;
    std::vector<Shared<ServerData>> servers;
    REFLECT(ServerAreaData, index, name, servers)
};

/// The texts for a failed account login.
class LoginErrorTips {
public:
    LoginErrorTips();
    std::string GetLoginError(int32_t code) const;
    std::string GetRequestError(HttpRequestHelper::ResponesState state) const;

private:
    std::map<int32_t, std::string> loginErrors;
    std::map<HttpRequestHelper::ResponesState, std::string> requestErrors;
};

/// The servers that the player may choose from.
class LoginServerMgr : public Singleton<LoginServerMgr> {
public:
    using Server = Shared<ServerData>;
    using Area = Shared<ServerAreaData>;
    enum ServerState : int32_t { Normal, Close, CloseRegister, Recommend };

    /// Replaces everything; none changes nothing.
    void Init(Shared<LoginServerInfo> data);

    const LoginErrorTips& loginErrorTips();
    std::string gameSign() const;
    std::vector<UpdateNoticeVo> GetUpdateNoticeList() const;
    std::vector<Area> GetServerAreaList() const;
    /// The server of the latest login that is still there, or the default one.
    void GetSelectInfo(Area& area, Server& server) const;
    bool GetServerDataByServerId(int32_t serverId, Area& area, Server& server) const;
    Server GetServerDataByServerId(int32_t serverId) const;
    bool GetLoginRecordByServerId(int32_t serverId, LoginRecord& record) const;
    Server GetDefaultServer() const;
    /// How the login screen shows a server's state.
    int32_t GetShowState(int32_t serverState) const;
    /// Whether a server opened on the day of the login; the year does not count.
    bool CheckIsRecommended(int64_t createTime) const;

    int32_t SplitServerCount = 100; // servers of one area

private:
    void AddServers();
    void AddRecords();

    Shared<LoginServerInfo> LoginData;
    DateTime serverDataTime;
    OrderedMap<int32_t, Area> areas;
    OrderedMap<int32_t, Server> serverVoDic;
    OrderedMap<int32_t, LoginRecord> loginRecordDic; // most recent first
    Server defaultServer;
    std::unique_ptr<LoginErrorTips> errorTips;
};

/// Two more records of the account service; the login itself does without them.
struct LoginData {
    std::string user;
    std::string pass;
    std::string ip;
    int32_t port = 0;
    REFLECT(LoginData, user, pass, ip, port)
};

struct LoginUser {
    int32_t serverId = 0;
    std::string name;
    int32_t level = 0;
    REFLECT(LoginUser, serverId, name, level)
};

} // namespace TQ
