namespace Fenwaith.Game;

/// <summary>
/// Leads a moderator to the players of another version: they meet in a room of their own. Put one on a button of
/// the moderators' page for each version that is still played.
/// </summary>
public sealed class ChatVersion : Component
{
    public required string VersionCode { get; init; }
    public int VersionName { get; init; }

    /// <summary>From the next connection on.</summary>
    public void OnClick() => BanManagerController.Instance?.ActualVersion = VersionCode;
}
