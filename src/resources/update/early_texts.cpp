#include "resources/update/early_texts.h"

#include "engine/platform/device.h"
#include "resources/needs.h"

namespace early {

static const std::unordered_map<std::string_view, const char*> english = {
    {noRoom, "There is no room for the update. Please free some and try again!"},
    {"启动失败，请重试！", "The start failed. Please try again!"},
    {"更新", "Update"},
    {"重试", "Retry"},
    {"确定", "OK"},
    {"服务器上没有资源包，请确认之后重试！",
     "The server has no game files. Please try again later!"},
    {"md5检测出错!本地:{0} 服务器:{1}，请重新下载!",
     "The download is damaged! Here: {0}, on the server: {1}. Please download it again!"},
    {"下载出错，正在重试！", "The download failed, trying again! "},
    {"资源下载失败，请检查网络之后重试!",
     "The download failed. Please check the network and try again!"},
    {"游戏正在另一个窗口中更新，请等它完成，或将它关闭！",
     "Another window is updating the game. Please wait for it, or close it!"},
};

std::string text(const std::string& chinese)
{
    std::string translated = needs::translate(chinese);
    int32_t language = needs::language();
    bool isChinese = language == device::Chinese || language == device::ChineseSimplified ||
                     language == device::ChineseTraditional;
    auto known = english.find(chinese);
    return isChinese || translated != chinese || known == english.end() ? translated
                                                                        : known->second;
}

} // namespace early
