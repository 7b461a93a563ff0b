/*
 * Keeps the player's settings in one static record and as JSON on the device, and fits the screen
 * to a permitted height. The setters change only the record, so a change outlasts this run through
 * Save alone. Load comes first, as it resets the record before reading.
 */
#include "app/game_quality.h"

#include "config/lang.h"
#include "engine/draw/screen.h"
#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"

namespace TQ {

std::string GameQuality::save_file()
{
    HOTFIX_STATIC(save_file);
    return ResourcesPath::WritePath() + "GameQuality";
}

bool GameQuality::IsHas()
{
    HOTFIX_STATIC(IsHas);
    return files::isFile(save_file());
}

bool GameQuality::Load()
{
    HOTFIX_STATIC(Load);
    current = {};
    // Set before the file is looked at, so that the first file gets the device's language; a
    // readable file then replaces the record.
    SetSystemLanguage(LangFactory::GetSystemLanguage());
    if (!IsHas()) {
        Save();
        return false;
    }
    Log::Guard([] {
        auto text = files::readText(save_file()).value_or("");
        // Assigned only once the text has been parsed: a fault leaves the defaults and the
        // device's language.
        if (!text.empty())
            current = fromJson<Config>(text);
    });
    return true;
}

void GameQuality::Save()
{
    HOTFIX_STATIC(Save);
    Log::Guard([] { files::write(save_file(), toJson(current)); });
}

void GameQuality::Clear()
{
    HOTFIX_STATIC(Clear);
    // The record keeps its values; the next Load finds no file and behaves like a first run.
    Log::Guard([] { files::remove(save_file()); });
}

bool GameQuality::GetMusicEnable()
{
    HOTFIX_STATIC(GetMusicEnable);
    return current.isOpenMusic;
}

void GameQuality::SetMusicEnable(bool on)
{
    HOTFIX_STATIC(SetMusicEnable, on);
    current.isOpenMusic = on;
}

float GameQuality::GetMusicVoume()
{
    HOTFIX_STATIC(GetMusicVoume);
    return current.musicVolume;
}

void GameQuality::SetMusicVolume(float volume)
{
    HOTFIX_STATIC(SetMusicVolume, volume);
    current.musicVolume = volume;
}

bool GameQuality::GetMusicEffectEnable()
{
    HOTFIX_STATIC(GetMusicEffectEnable);
    return current.isOpenMusicEffect;
}

void GameQuality::SetMusicEffectEnable(bool on)
{
    HOTFIX_STATIC(SetMusicEffectEnable, on);
    current.isOpenMusicEffect = on;
}

float GameQuality::GetMusicEffectVolume()
{
    HOTFIX_STATIC(GetMusicEffectVolume);
    return current.musicEffectVolume;
}

void GameQuality::SetMusicEffectVolume(float volume)
{
    HOTFIX_STATIC(SetMusicEffectVolume, volume);
    current.musicEffectVolume = volume;
}

int32_t GameQuality::GetSystemLanguage()
{
    HOTFIX_STATIC(GetSystemLanguage);
    return current.lang;
}

void GameQuality::SetSystemLanguage(int32_t lang)
{
    HOTFIX_STATIC(SetSystemLanguage, lang);
    current.lang = lang;
}

Vector2 GameQuality::GetResolutionSize(Vector2 screen)
{
    HOTFIX_STATIC(GetResolutionSize, screen);
    float height = std::clamp(screen.y, 432.0f, 1920.0f);
    // The width follows the height: 1440 by 2560 becomes 1080 by 1920, and 240 by 320 becomes 324
    // by 432. A height within the limits returns the size untouched.
    return height == screen.y ? screen : Vector2(std::trunc(screen.x * height / screen.y), height);
}

void GameQuality::SetResolution()
{
    HOTFIX_STATIC(SetResolution);
    Vector2 wanted = GetResolutionSize(screen::size());
    if (wanted != screen::size())
        screen::setSize(wanted);
}

} // namespace TQ
