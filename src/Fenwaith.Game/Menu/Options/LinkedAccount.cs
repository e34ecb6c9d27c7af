namespace Fenwaith.Game;

/// <summary>External services whose accounts can be linked to a player's. The server uses the same numbers.</summary>
public enum SocialId { None, GooglePlay, GameCenter, Facebook }

/// <summary>An account at an external service, such as a social network, with which the player has just signed in.</summary>
/// <param name="Id">Random id of this sign-in at the service. The server accepts it only once, and only for a few minutes.</param>
public sealed record LinkedAccount(SocialId Kind, string Id, string Name)
{
    public const string FacebookIdPrefix = "f+", GoogleIdPrefix = "g+";

    /// <summary>Encodes the id of an external account for the profile and the server.</summary>
    public static string EncodeAccountId(SocialId service, string accountId)
    {
        var prefix = service == SocialId.Facebook ? FacebookIdPrefix : GoogleIdPrefix;
        return prefix + StringUtils.StringXorCrypt(accountId);
    }
}
