/*
 * Reads the player's switches straight from the preferences, where 1 stands for yes. Changes to
 * music and sound go through the audio assistant and do nothing without one.
 */
using Engine;
using Game;

namespace GH;

/// <summary>What the player can switch off.</summary>
public partial class Config
{
    private const string LocalNotificationsKey = "enable_local_notifications";

    public static bool IsMusicMute() => Preferences.GetInt(AudioAssistant.MusicMuteKey) == 1;

    public static bool IsSoundMute() => Preferences.GetInt(AudioAssistant.SoundMuteKey) == 1;

    /// <summary>
    /// Without a stored entry this gives true, so notifications are on until switched off.
    /// </summary>
    public static bool IsLocalNotificationsEnabled() => Preferences.GetInt(LocalNotificationsKey, fallback: 1) == 1;

    /// <summary>Stops the music, or lets the current track go on.</summary>
    public static void MuteMusic(bool mute)
    {
        // The call below toggles, so asking for the present state must be skipped or it would flip
        // the music.
        if (AudioAssistant.main != null && AudioAssistant.main.mute_music != mute)
            AudioAssistant.main.ToggleMusicMute();
    }

    public static void MuteSound(bool mute)
    {
        if (AudioAssistant.main != null)
            AudioAssistant.main.SetSoundMute(mute);
    }

    public static void EnableLocalNotifications(bool enable)
    {
        Preferences.Set(LocalNotificationsKey, enable ? 1 : 0);
        Preferences.Save();
    }
}
