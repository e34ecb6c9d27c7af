namespace Fenwaith.Game;

/// <summary>Base class for the options in the main menu and during a battle. Changes apply and are saved immediately.</summary>
public abstract partial class OptionsList : ProfilePanel
{
    private static readonly ImmutableArray<string> _textLanguages = [TextLanguages.English, TextLanguages.Russian];
    private readonly List<Action> _refreshActions = [];

    protected static PlayerOptions Options => UserSettings.Instance.Options;

    public static int CameraSensitivity => (int)Options.CameraRotationSpeed;
    public static int VoiceIndex => AudioController.Voices.IndexOf(Options.VoiceLanguage);
    public static int TextLanguageIndex => _textLanguages.IndexOf(Options.TextLanguage);

    /// <summary>Registers an action that shows a setting in its control. It runs whenever any setting changes.</summary>
    public void RegisterRefresh(Action refreshAction) => _refreshActions.Add(refreshAction);

    protected override void ShowValues()
    {
        foreach (var refresh in _refreshActions) refresh();
    }

    public void Switch(SwitchOption option, bool isOn)
    {
        option.Set(Options, isOn);
        OnChanged();
    }

    /// <summary>The sound belongs to the device, so that nothing has to be sent to the server.</summary>
    public void SwitchSound(bool isOn)
    {
        SoundSetting.IsOn = isOn;
        SoundSetting.Apply();
        Refresh();
    }

    /// <param name="voiceIndex">Index into <see cref="AudioController.Voices"/>.</param>
    public void SelectVoice(int voiceIndex)
    {
        Options.VoiceLanguage = AudioController.Voices[voiceIndex];
        OnChanged();
        AudioController.Instance?.Play(Announcement.LetsGo);
    }

    public void ChangeCameraSensitivity(int step)
    {
        var speed = CameraSensitivity + step;
        Options.CameraRotationSpeed =
            Math.Clamp(speed, PlayerOptions.MinCameraRotationSpeed, PlayerOptions.MaxCameraRotationSpeed);
        OnChanged();
    }

    protected void SetTextLanguage(int languageIndex)
    {
        Options.TextLanguage = _textLanguages[languageIndex];
        OnChanged();
    }

    protected abstract void ApplyChanges();

    private void OnChanged()
    {
        Refresh();
        ApplyChanges();
    }
}
