namespace Fenwaith.Game;

/// <summary>The options over a battle: go on, sound, leave.</summary>
public sealed class PanelOptionsuUI : Component
{
    private const string SoundPreference = "sound";

    /// <summary>Says whether the sound is on.</summary>
    public required Label SoundLabel { get; init; }

    private static bool IsSoundOn => Preferences.Whole(SoundPreference, 1) != 0;

    /// <summary>Called at the start of each battle, too.</summary>
    public static void ApplySound() => Speaker.MasterVolume = IsSoundOn ? 1 : 0;

    public override void Created() => ShowSound();

    public void OnClickResume()
    {
        WindowManager.HideWindowOptions();
        GameManager.Instance?.DeActivateWindowGameMenu();
    }

    public void OnClickSound()
    {
        Preferences.Set(SoundPreference, IsSoundOn ? 0 : 1);
        ApplySound();
        ShowSound();
    }

    public void OnClickQuit()
    {
        WindowManager.HideWindowOptions();
        GameManager.Instance?.UserQuitTheGame();
    }

    private void ShowSound() => SoundLabel.Text = IsSoundOn ? Words.SoundOn : Words.SoundOff;
}
