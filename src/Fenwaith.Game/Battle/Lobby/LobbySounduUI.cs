namespace Fenwaith.Game;

/// <summary>Turns the music in the lobby on and off. The game remembers the setting.</summary>
public sealed class LobbySounduUI : Component
{
    public required Node MusicOffIcon { get; init; }

    public override void OnStarted() => ApplySetting();

    public void OnClickSoundSwitch()
    {
        UserSettings.Instance.Options.IsLobbySoundOn = !UserSettings.Instance.Options.IsLobbySoundOn;
        ApplySetting();
    }

    private void ApplySetting()
    {
        var isOn = UserSettings.Instance.Options.IsLobbySoundOn;
        MusicOffIcon.IsOn = !isOn;
        if (isOn) LobbyManageruUI.Instance?.Music.Play();
        else LobbyManageruUI.Instance?.Music.Stop();
    }
}
