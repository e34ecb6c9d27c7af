namespace Fenwaith.Game;

/// <summary>Turns the lobby's music on and off. The setting is kept for later lobbies.</summary>
public sealed class LobbySounduUI : Component
{
    /// <summary>The icon that's shown while the music is off.</summary>
    public required Node OffIcon { get; init; }

    public override void Started() => Apply();

    public void OnClickSoundSwitch()
    {
        UserSettings.Instance.IsLobbySound = !UserSettings.Instance.IsLobbySound;
        Apply();
    }

    private void Apply()
    {
        var isOn = UserSettings.Instance.IsLobbySound;
        OffIcon.IsOn = !isOn;
        if (isOn) LobbyManageruUI.Instance?.music.Play();
        else LobbyManageruUI.Instance?.music.Stop();
    }
}
