#pragma once
#include "engine/math.h"
#include "engine/reflection/reflect.h"

namespace TQ {

/// The player's settings on this device, in the file "GameQuality". What changes is written by
/// `Save` alone.
class GameQuality {
public:
    struct Config {
        bool isOpenMusic = true;
        float musicVolume = 1; // 0 to 1
        bool isOpenMusicEffect = true;
        float musicEffectVolume = 1;
        int32_t lang = 42; // in the device's numbering
        REFLECT(Config, isOpenMusic, musicVolume, isOpenMusicEffect, musicEffectVolume, lang)
    };
    static Config current;

    /// False on the first run, which writes the file with the device's language. What cannot be
    /// read leaves the defaults in force.
    static bool Load();
    static void Save();
    static void Clear(); // deletes the file
    static bool IsHas();
    static std::string save_file();
    static bool GetMusicEnable();
    static void SetMusicEnable(bool on);
    static float GetMusicVoume();
    static void SetMusicVolume(float volume);
    static bool GetMusicEffectEnable();
    static void SetMusicEffectEnable(bool on);
    static float GetMusicEffectVolume();
    static void SetMusicEffectVolume(float volume);
    static int32_t GetSystemLanguage();
    static void SetSystemLanguage(int32_t lang);

    /// Gives the screen a height between 432 and 1920, in its own proportions.
    static void SetResolution();
    static Vector2 GetResolutionSize(Vector2 screen);

    REFLECT(GameQuality, current, Load, Save, Clear, IsHas, save_file, GetSystemLanguage,
            SetSystemLanguage, SetResolution)
};

inline GameQuality::Config GameQuality::current;

} // namespace TQ
