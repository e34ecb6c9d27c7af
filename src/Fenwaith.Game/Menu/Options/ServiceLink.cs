using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Records in a profile which external account is linked to the player's.</summary>
public sealed class ServiceLink(UserSettings settings)
{
    /// <summary>The service of the linked account.</summary>
    public SocialId Service
    {
        get
        {
            if (IsLinkedTo(SocialId.GooglePlay)) return SocialId.GooglePlay;
            return IsLinkedTo(SocialId.Facebook) ? SocialId.Facebook : SocialId.None;
        }
    }

    public bool Exists => Service != SocialId.None;

    /// <summary>The player's name at the service, which may be empty. Null if no account is linked.</summary>
    public string? Name => Exists ? Preferences.GetText(ProfileKeys.SocialName) : null;

    public void Store(LinkedAccount account)
    {
        Preferences.Set(ProfileKeys.SocialName, account.Name);
        Preferences.Set(ProfileKeys.SocialKind, (int)account.Kind);
        settings.SocialAccountId = GetMarker(account.Kind);
    }

    private bool IsLinkedTo(SocialId service) => settings.SocialAccountId == GetMarker(service);

    /// <summary>
    /// Returns the value that marks a service as linked. It includes the server's identity, because each server stores its own links.
    /// </summary>
    private static string GetMarker(SocialId service) => LinkedAccount.EncodeAccountId(service, GameServer.CredentialName);
}

/// <summary>
/// The external services through which players can sign in to the current server. They may change with each sign-in, so pages check them
/// whenever they are shown.
/// </summary>
public static class SupportedServices
{
    public static SocialId First
    {
        get
        {
            if (Has(SocialId.GooglePlay)) return SocialId.GooglePlay;
            return Has(SocialId.Facebook) ? SocialId.Facebook : SocialId.None;
        }
    }

    public static bool Has(SocialId service) =>
        Preferences.GetInteger(service == SocialId.Facebook ? Endpoints.HasSocialNetwork : Endpoints.HasGamesAccount) == 1;
}
