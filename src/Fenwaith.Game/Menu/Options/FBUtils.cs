namespace Fenwaith.Game;

/// <summary>
/// The player's name on the linked social network. Currently unused: the account page reads <see cref="LinkedAccount"/> directly.
/// </summary>
public sealed class FBUtils
{
    public string fbname { get; private set; } = "";

    public void GetFbName() => fbname = LinkedAccount.Current is { Kind: SocialId.Facebook } linkedAccount ? linkedAccount.Name : "";
}
