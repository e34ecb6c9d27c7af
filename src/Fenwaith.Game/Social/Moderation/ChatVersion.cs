namespace Fenwaith.Game;

/// <summary>
/// Lets a moderator meet players of another game version, who have a lobby room of their own. The moderators' page needs one such button
/// for each version that is still played.
/// </summary>
public sealed class ChatVersion : Component
{
    public required string VersionCode { get; init; }
    public int VersionName { get; init; }

    /// <summary>Selects the version. It applies from the next connection on.</summary>
    public void OnClick() => BanManagerController.Instance?.ActualVersion = VersionCode;
}
