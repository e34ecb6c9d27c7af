namespace Fenwaith.Game;

/// <summary>
/// The player's name on the linked social network. Currently unused: the account page reads <see cref="ServiceLink"/> directly.
/// </summary>
public sealed class FBUtils
{
    public string fbname { get; private set; } = "";

    public void GetFbName() => fbname = UserSettings.Instance.ServiceLink is { Service: SocialId.Facebook, Name: { } name } ? name : "";
}
