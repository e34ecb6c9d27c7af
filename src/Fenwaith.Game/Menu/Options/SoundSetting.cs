namespace Fenwaith.Game;

/// <summary>Whether the game's sound is on. This is stored for the device, not in the player's profile.</summary>
public static class SoundSetting
{
    private const string PreferenceKey = "sound";

    public static bool IsOn
    {
        get => Preferences.GetInteger(PreferenceKey, 1) != 0;
        set => Preferences.Set(PreferenceKey, value ? 1 : 0);
    }

    /// <summary>Turns the sound on or off, according to the setting. Also called when the game starts.</summary>
    public static void Apply()
    {
        Speaker.MasterVolume = IsOn ? 1 : 0;
        Button.ClickSound = Library.Find<Sound>("SOUNDS/Click");
    }
}
