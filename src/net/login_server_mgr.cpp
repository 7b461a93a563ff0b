/*
 * Sorts the account login's reply into areas, servers and past logins, and picks the server to
 * offer first. Init drives it: it sets the time of the reply, then AddServers fills the areas and
 * proposes the newest server, then AddRecords may replace that choice with the server of the
 * latest login. The getters read what Init left and give empty or null results before it has run.
 * The lookups for addresses and error texts stand on their own.
 */
#include "net/login_server_mgr.h"

#include "config/lang.h"
#include "engine/text/parse.h"
#include "engine/time/calendar.h"
#include "foundation/log/log.h"

namespace TQ {

/// 0 if the address names none, negative if that is no number.
static int32_t portOf(std::string_view address)
{
    auto colon = address.find(':');
    if (colon == address.npos || colon + 1 == address.size())
        return 0;
    return parseNumber<int32_t>(address.substr(colon + 1)).value_or(-1);
}

std::string ServerData::Ip() const
{
    HOTFIX(Ip);
    // Without a colon, find gives npos and substr takes the whole address.
    return ip.empty() ? address.substr(0, address.find(':')) : ip;
}

int32_t ServerData::Port() const
{
    HOTFIX(Port);
    // A port field of 0 counts as unset; -1 from portOf fails the range check and is logged.
    int32_t number = port ? port : portOf(address);
    if (number >= 0 && number <= 65535)
        return number;
    Log::Error("address {0} error!", address);
    return 0;
}

bool ServerData::IsEquals(const ServerData& other) const
{
    HOTFIX(IsEquals, other);
    return id == other.id && address == other.address;
}

Shared<ServerData> ServerAreaData::GetByServerId(int32_t serverId) const
{
    HOTFIX(GetByServerId, serverId);
    auto at = std::ranges::find(servers, serverId, [](auto& server) { return server->id; });
    return at == servers.end() ? nullptr : *at;
}

LoginErrorTips::LoginErrorTips()
    : loginErrors{{0, "成功"},          {-1, "签名错误"},      {-2, "运营商不存在"},
                  {-3, "服务器不存在"}, {-4, "用户不存在"},    {-5, "服务器没有开启"},
                  {-6, "账号名不合法"}, {-7, "平台验证失败"},  {-8, "未知错误"},
                  {-9, "运营商不存在"}, {-10, "运营商不存在"}, {-11, "平台超时"}},
      requestErrors{{HttpRequestHelper::ResponesState::Normal, "请求正常"},
                    {HttpRequestHelper::ResponesState::ParamError, "参数错误"},
                    {HttpRequestHelper::ResponesState::RequestError, "请求失败"},
                    {HttpRequestHelper::ResponesState::DecodeError, "数据异常，解析失败"}}
{
    HOTFIX_CTOR();
}

std::string LoginErrorTips::GetLoginError(int32_t code) const
{
    HOTFIX(GetLoginError, code);
    auto at = loginErrors.find(code);
    // Translated at each lookup, not in the constructor; an unknown code gives an empty text.
    return at == loginErrors.end() ? std::string() : Lang::To(at->second);
}

std::string LoginErrorTips::GetRequestError(HttpRequestHelper::ResponesState state) const
{
    HOTFIX(GetRequestError, state);
    auto at = requestErrors.find(state);
    return at == requestErrors.end() ? std::string() : Lang::To(at->second);
}

void LoginServerMgr::Init(Shared<LoginServerInfo> data)
{
    HOTFIX(Init, data);
    if (!data)
        return;
    LoginData = std::move(data);
    areas.clear();
    serverVoDic.clear();
    loginRecordDic.clear();
    defaultServer = nullptr;
    // Latest start first; notices with the same start keep their order. This sorts inside the
    // shared reply.
    std::ranges::stable_sort(LoginData->updateNotices, std::greater(), &UpdateNoticeVo::start);
    // Has to come before AddServers, which compares opening days with this time.
    serverDataTime = {LoginData->timestamp};
    AddServers();
    AddRecords();
    // Reached when no server has a start time above 0 and the latest record names no listed
    // server.
    if (!defaultServer && !serverVoDic.empty())
        defaultServer = serverVoDic.front().second;
}

void LoginServerMgr::AddServers()
{
    HOTFIX(AddServers);
    Server newest;
    int64_t newestTime = 0;
    for (auto& server : LoginData->servers) {
        // Null entries are skipped, and of two servers with the same id the first one stays.
        if (!server || !serverVoDic.emplace(server->id, server).second)
            continue;
        server->isRecommended = CheckIsRecommended(server->startTime.value_or(0));
        // Ids 1 to 100 give area 0, and 101 gives (101 - 1) / 100 = 1. The wider type keeps the
        // subtraction from overflowing at the lowest id; SplitServerCount must not be 0.
        auto index = int32_t((int64_t(server->id) - 1) / SplitServerCount);
        auto& area = areas[index];
        if (!area)
            area = std::make_shared<ServerAreaData>(ServerAreaData{index, {}, {}});
        area->servers.push_back(server);
        // A missing start time counts as 0 and cannot win; on a tie the earlier entry stays.
        if (server->startTime.value_or(0) > newestTime) {
            newest = server;
            newestTime = *server->startTime;
        }
    }
    // Marked even if it did not open on the day of the reply.
    if (newest)
        newest->isRecommended = true;
    defaultServer = newest;
}

void LoginServerMgr::AddRecords()
{
    HOTFIX(AddRecords);
    auto& records = LoginData->records;
    std::ranges::stable_sort(records, std::greater(), &LoginRecord::loginTime);
    // emplace keeps the first entry for a server, which after the sort is its latest login.
    for (auto& record : records)
        loginRecordDic.emplace(record.serverId, record);
    // Looks at the latest record alone; if its server is gone, the newest server stays the
    // default.
    auto latest = records.empty() ? serverVoDic.end() : serverVoDic.find(records[0].serverId);
    if (latest != serverVoDic.end())
        defaultServer = latest->second;
}

const LoginErrorTips& LoginServerMgr::loginErrorTips()
{
    HOTFIX(loginErrorTips);
    if (!errorTips)
        errorTips = std::make_unique<LoginErrorTips>();
    return *errorTips;
}

std::string LoginServerMgr::gameSign() const
{
    HOTFIX(gameSign);
    return LoginData ? LoginData->gameSign : std::string();
}

std::vector<UpdateNoticeVo> LoginServerMgr::GetUpdateNoticeList() const
{
    HOTFIX(GetUpdateNoticeList);
    return LoginData ? LoginData->updateNotices : std::vector<UpdateNoticeVo>();
}

std::vector<LoginServerMgr::Area> LoginServerMgr::GetServerAreaList() const
{
    HOTFIX(GetServerAreaList);
    std::vector<Area> list;
    for (auto& [index, area] : areas)
        list.push_back(area);
    return list;
}

void LoginServerMgr::GetSelectInfo(Area& area, Server& server) const
{
    HOTFIX(GetSelectInfo, area, server);
    area = nullptr;
    server = nullptr;
    // The records run from the latest login backwards, so the first server found is the one
    // wanted.
    for (auto& [serverId, record] : loginRecordDic)
        if (GetServerDataByServerId(serverId, area, server))
            return;
    if (defaultServer)
        GetServerDataByServerId(defaultServer->id, area, server);
}

bool LoginServerMgr::GetServerDataByServerId(int32_t serverId, Area& area, Server& server) const
{
    HOTFIX(GetServerDataByServerId, serverId, area, server);
    // Searches the areas instead of computing the index, so the result does not depend on a later
    // change of SplitServerCount.
    for (auto& [index, candidate] : areas)
        if ((server = candidate->GetByServerId(serverId))) {
            area = candidate;
            return true;
        }
    area = nullptr;
    server = nullptr;
    return false;
}

LoginServerMgr::Server LoginServerMgr::GetServerDataByServerId(int32_t serverId) const
{
    HOTFIX(GetServerDataByServerId, serverId);
    Area area;
    Server server;
    GetServerDataByServerId(serverId, area, server);
    return server;
}

bool LoginServerMgr::GetLoginRecordByServerId(int32_t serverId, LoginRecord& record) const
{
    HOTFIX(GetLoginRecordByServerId, serverId, record);
    auto at = loginRecordDic.find(serverId);
    record = at == loginRecordDic.end() ? LoginRecord() : at->second;
    return at != loginRecordDic.end();
}

LoginServerMgr::Server LoginServerMgr::GetDefaultServer() const
{
    HOTFIX(GetDefaultServer);
    return defaultServer;
}

int32_t LoginServerMgr::GetShowState(int32_t serverState) const
{
    HOTFIX(GetShowState, serverState);
    // Recommend gives 0 and Close gives 2; Normal, CloseRegister and unknown values give 1.
    return serverState == Recommend ? 0 : serverState == Close ? 2 : 1;
}

bool LoginServerMgr::CheckIsRecommended(int64_t createTime) const
{
    HOTFIX(CheckIsRecommended, createTime);
    // Times outside the calendar's range give false before fieldsOf sees them.
    auto isOutside = [](int64_t ticks) { return ticks < 0 || ticks > calendar::latest.ticks; };
    if (isOutside(createTime) || isOutside(serverDataTime.ticks))
        return false;
    return calendar::fieldsOf({createTime}).dayOfYear ==
           calendar::fieldsOf(serverDataTime).dayOfYear;
}

} // namespace TQ
