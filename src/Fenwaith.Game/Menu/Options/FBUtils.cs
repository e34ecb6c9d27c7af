namespace Fenwaith.Game;

/// <summary>What the player is called at the social network that he has connected.</summary>
public sealed class FBUtils
{
    public string fbname { get; private set; } = "";

    public void GetFbName() => fbname = SocialLink.Own is { Kind: SocialId.Facebook } link ? link.Name : "";
}
