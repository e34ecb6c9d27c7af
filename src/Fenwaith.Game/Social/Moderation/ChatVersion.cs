namespace Fenwaith.Game;

/// <summary>
/// Button with which a moderator selects the players of another game version, who have a separate lobby room. The moderators' page needs
/// one button for each version in use.
/// </summary>
public sealed class ChatVersion : Component
{
    public required string VersionCode { get; init; }
    public int VersionName { get; init; }

    /// <summary>Selects the game version. This takes effect with the next connection.</summary>
    public void OnClick() => BanManagerController.Instance?.ActualVersion = VersionCode;
}
