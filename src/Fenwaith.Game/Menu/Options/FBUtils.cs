namespace Fenwaith.Game;

/// <summary>
/// What the player is called at the social network that he has connected, for a page that greets him by it. The account's page asks <see
/// cref="SocialLink"/> itself.
/// </summary>
public sealed class FBUtils
{
    public string fbname { get; private set; } = "";

    public void GetFbName() => fbname = SocialLink.Own is { Kind: SocialId.Facebook } link ? link.Name : "";
}
