using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Kinds of accounts, as the server counts them.</summary>
public enum SocialId { None, GooglePlay, GameCenter, Facebook }

/// <summary>An account of another service that opens the player's own.</summary>
public static class SocialLink
{
    public const string FacebookPrefix = "f+";

    /// <summary>Remembers it and tells the server, who links it to this account or answers with the one that it belongs to.</summary>
    public static void Store(SocialId kind, string id, string name)
    {
        UserSettings.Instance.SocialAccountId = id;
        Preferences.Set(ProfileKeys.SocialName, name);
        Preferences.Set(ProfileKeys.SocialKind, (int)kind);
        BackEndManager.Instance?.LoginToBackEndSocial(kind);
    }
}
