namespace Fenwaith.Game;

/// <summary>Records in a profile which external account is linked to the player's.</summary>
public sealed class ServiceLink(UserSettings settings)
{
    public SocialId Service => SupportedServices.ByPreference.FirstOrDefault(IsLinkedTo);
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

    /// <summary>Returns the value that marks a service as linked. Each server has its own, because it stores its own links.</summary>
    private static string GetMarker(SocialId service) => LinkedAccount.EncodeAccountId(service, GameServer.CredentialName);
}

/// <summary>The services for signing in to the current server. They may change with each sign-in, so don't store them.</summary>
public static class SupportedServices
{
    internal static readonly ImmutableArray<SocialId> ByPreference = [SocialId.GooglePlay, SocialId.Facebook];

    public static SocialId First => ByPreference.FirstOrDefault(Has);

    public static bool Has(SocialId service) =>
        Preferences.GetInteger(service == SocialId.Facebook ? GamePropertyKeys.HasSocialNetwork : GamePropertyKeys.HasGamesAccount) == 1;
}

/// <summary>External services whose accounts can be linked to a player's. The server uses the same numbers.</summary>
public enum SocialId { None, GooglePlay, GameCenter, Facebook }

/// <summary>An account at an external service, such as a social network, with which the player has just signed in.</summary>
/// <param name="Id">Random id of this sign-in at the service. The server accepts it only once, and only for a few minutes.</param>
public sealed record LinkedAccount(SocialId Kind, string Id, string Name)
{
    public const string FacebookIdPrefix = "f+", GoogleIdPrefix = "g+";

    public static string EncodeAccountId(SocialId service, string accountId)
    {
        var prefix = service == SocialId.Facebook ? FacebookIdPrefix : GoogleIdPrefix;
        return prefix + StringUtils.StringXorCrypt(accountId);
    }
}
