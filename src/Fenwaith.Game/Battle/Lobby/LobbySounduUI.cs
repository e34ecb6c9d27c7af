namespace Fenwaith.Game;

/// <summary>Switches the lobby's music, for later lobbies too.</summary>
public sealed class LobbySounduUI : Component
{
    /// <summary>Seen while there is no music.</summary>
    public required Node OffSign { get; init; }

    public override void Started() => Apply();

    public void OnClickSoundSwitch()
    {
        UserSettings.Instance.IsLobbySound = !UserSettings.Instance.IsLobbySound;
        Apply();
    }

    private void Apply()
    {
        var isOn = UserSettings.Instance.IsLobbySound;
        OffSign.IsOn = !isOn;
        if (isOn) LobbyManageruUI.Instance?.music.Play();
        else LobbyManageruUI.Instance?.music.Stop();
    }
}
