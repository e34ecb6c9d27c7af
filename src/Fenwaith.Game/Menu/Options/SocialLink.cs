using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Services whose accounts can be linked. The server uses the same numbers.</summary>
public enum SocialId { None, GooglePlay, GameCenter, Facebook }

/// <summary>An account of another service with which the player can sign in to their own.</summary>
/// <param name="Id">Random id of a single sign-in. The server remembers for some minutes who it belongs to, and accepts it once.</param>
/// <param name="Name">The player's name at that service.</param>
public sealed record SocialLink(SocialId Kind, string Id, string Name)
{
    public const string FacebookPrefix = "f+";

    /// <summary>The account that is linked to the current player; null if none is.</summary>
    public static SocialLink? Current
    {
        get
        {
            if (IsLinked(SocialId.GooglePlay)) return new(SocialId.GooglePlay, Id: "", LinkedName);
            return IsLinked(SocialId.Facebook) ? new(SocialId.Facebook, Id: "", LinkedName) : null;
        }
    }

    private static string LinkedName => Preferences.GetText(ProfileKeys.SocialName);

    /// <summary>The first service that the server supports.</summary>
    public static SocialId FirstSupported
    {
        get
        {
            if (IsSupported(SocialId.GooglePlay)) return SocialId.GooglePlay;
            return IsSupported(SocialId.Facebook) ? SocialId.Facebook : SocialId.None;
        }
    }

    /// <summary>
    /// Whether the server supports a service. This can change with each sign-in, so pages check it whenever they are shown.
    /// </summary>
    public static bool IsSupported(SocialId kind) =>
        Preferences.GetInteger(kind == SocialId.Facebook ? Scripts.HasSocialNetwork : Scripts.HasGamesAccount) == 1;

    /// <summary>Encodes an id as it is sent and stored.</summary>
    public static string EncodeId(SocialId kind, string text)
    {
        var prefix = kind == SocialId.Facebook ? FacebookPrefix : UserAccount.GoogleIdPrefix;
        return prefix + StringUtils.StringXorCrypt(text);
    }

    /// <summary>
    /// What the profile stores for a linked service. It contains the server's identity, because players take their profile to other
    /// servers, where nothing is linked yet.
    /// </summary>
    private static string GetProfileValue(SocialId kind) => EncodeId(kind, GameServer.Identity);

    private static bool IsLinked(SocialId kind) => UserSettings.Instance.SocialAccountId == GetProfileValue(kind);

    /// <summary>Stores that this account is linked to the current player.</summary>
    public void Store()
    {
        Preferences.Set(ProfileKeys.SocialName, Name);
        Preferences.Set(ProfileKeys.SocialKind, (int)Kind);
        UserSettings.Instance.SocialAccountId = GetProfileValue(Kind);
    }
}
