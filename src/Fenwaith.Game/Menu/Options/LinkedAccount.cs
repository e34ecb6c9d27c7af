using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>External services whose accounts can be linked to a player's. The server uses the same numbers.</summary>
public enum SocialId { None, GooglePlay, GameCenter, Facebook }

/// <summary>An account at an external service, such as a social network, which the player can use to sign in to the game.</summary>
/// <param name="Id">Random id of a single sign-in at the service. The server accepts it only once, and only for a few minutes.</param>
/// <param name="Name">The player's name at the external service.</param>
public sealed record LinkedAccount(SocialId Kind, string Id, string Name)
{
    public const string FacebookIdPrefix = "f+";

    /// <summary>The external account that is linked to the current player, or null if there is none.</summary>
    public static LinkedAccount? Current
    {
        get
        {
            if (IsLinked(SocialId.GooglePlay)) return new(SocialId.GooglePlay, Id: "", LinkedName);
            return IsLinked(SocialId.Facebook) ? new(SocialId.Facebook, Id: "", LinkedName) : null;
        }
    }

    private static string LinkedName => Preferences.GetText(ProfileKeys.SocialName);

    /// <summary>The first external service that the server supports.</summary>
    public static SocialId FirstSupportedService
    {
        get
        {
            if (IsSupported(SocialId.GooglePlay)) return SocialId.GooglePlay;
            return IsSupported(SocialId.Facebook) ? SocialId.Facebook : SocialId.None;
        }
    }

    /// <summary>
    /// Whether players can sign in through an external service. This may change with each sign-in, so pages check it whenever they are
    /// shown.
    /// </summary>
    public static bool IsSupported(SocialId service) =>
        Preferences.GetInteger(service == SocialId.Facebook ? Endpoints.HasSocialNetwork : Endpoints.HasGamesAccount) == 1;

    /// <summary>Links an external account. Only one can be linked at a time, so the player has to confirm replacing it.</summary>
    public static void Link(SocialId service)
    {
        if (Current == null) StartLinking();
        else WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialReplace(StartLinking);

        void StartLinking() => BackEndManager.Instance?.Services.SignInAndLink(service);
    }

    /// <summary>Encodes the id of an external account for the profile and the server.</summary>
    public static string EncodeAccountId(SocialId service, string accountId)
    {
        var prefix = service == SocialId.Facebook ? FacebookIdPrefix : UserAccount.GoogleIdPrefix;
        return prefix + StringUtils.StringXorCrypt(accountId);
    }

    /// <summary>
    /// Returns the value that marks a service as linked in the player's profile. It includes the server's identity, because each server
    /// stores its own links.
    /// </summary>
    private static string GetProfileMarker(SocialId service) => EncodeAccountId(service, GameServer.CredentialName);

    private static bool IsLinked(SocialId service) => UserSettings.Instance.SocialAccountId == GetProfileMarker(service);

    /// <summary>Records in the profile that this external account is linked to the current player.</summary>
    public void Store()
    {
        Preferences.Set(ProfileKeys.SocialName, Name);
        Preferences.Set(ProfileKeys.SocialKind, (int)Kind);
        UserSettings.Instance.SocialAccountId = GetProfileMarker(Kind);
    }
}
