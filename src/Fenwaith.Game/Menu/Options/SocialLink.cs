using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Kinds of accounts, as the server counts them.</summary>
public enum SocialId { None, GooglePlay, GameCenter, Facebook }

/// <summary>An account of another service that opens the player's own.</summary>
/// <param name="Id">Drawn for one sign-in. The server knows for some minutes who stands behind it, and takes it once.</param>
/// <param name="Name">What the player is called there.</param>
public sealed record SocialLink(SocialId Kind, string Id, string Name)
{
    public const string FacebookPrefix = "f+";

    /// <summary>What opens the account that plays here, if anything does.</summary>
    public static SocialLink? Own
    {
        get
        {
            if (IsOwn(SocialId.GooglePlay)) return new(SocialId.GooglePlay, Id: "", OwnName);
            return IsOwn(SocialId.Facebook) ? new(SocialId.Facebook, Id: "", OwnName) : null;
        }
    }

    private static string OwnName => Preferences.Text(ProfileKeys.SocialName);

    /// <summary>The first of those that the server has named.</summary>
    public static SocialId Offered
    {
        get
        {
            if (IsOffered(SocialId.GooglePlay)) return SocialId.GooglePlay;
            return IsOffered(SocialId.Facebook) ? SocialId.Facebook : SocialId.None;
        }
    }

    /// <summary>The server says so with each login, so pages have to look whenever they are shown.</summary>
    public static bool IsOffered(SocialId kind) =>
        Preferences.Whole(kind == SocialId.Facebook ? Scripts.HasSocialNetwork : Scripts.HasGamesAccount) == 1;

    /// <summary>As it is sent and stored.</summary>
    public static string IdOf(SocialId kind, string text)
    {
        var prefix = kind == SocialId.Facebook ? FacebookPrefix : UserAccount.GoogleIdPrefix;
        return prefix + StringUtils.StringXorCrypt(text);
    }

    /// <summary>It stays in the profile, which goes along to other servers, where nothing is linked yet.</summary>
    private static string Mark(SocialId kind) => IdOf(kind, GameServer.Identity);

    private static bool IsOwn(SocialId kind) => UserSettings.Instance.SocialAccountId == Mark(kind);

    /// <summary>From now on it opens the account that plays here.</summary>
    public void Store()
    {
        Preferences.Set(ProfileKeys.SocialName, Name);
        Preferences.Set(ProfileKeys.SocialKind, (int)Kind);
        UserSettings.Instance.SocialAccountId = Mark(Kind);
    }
}
