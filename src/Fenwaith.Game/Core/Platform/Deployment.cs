namespace Fenwaith.Game;

/// <summary>Settings for operators of game servers. Each has a default value that an environment variable can override.</summary>
public static class Deployment
{
    /// <summary>Encrypts stored profiles with its first 16 characters. Changing it makes all existing profiles unreadable.</summary>
    public static string CipherKey => GetSetting("FENWAITH_CIPHER_KEY", "w7Kf2mQx9LdR4vTz8BnHs3YcJ6gPe1Ua");

    /// <summary>Beginning of the key with which older versions of the game encrypted profiles. Needed to read those.</summary>
    public static string DeviceKeyPrefix => GetSetting("FENWAITH_DEVICE_PREFIX", "fw-drone");

    /// <summary>Key for encrypting the IDs of third-party accounts. It has 7 characters and is the same for all players.</summary>
    public static string AccountIdKey => GetSetting("FENWAITH_ID_KEY", "Wd4kP9s");
    public static string VideoAdsId => GetSetting("FENWAITH_VIDEOS_ID", ""); // the game's ID with the provider of video ads
    public static string WebAddress => GetSetting("FENWAITH_WEB", "").TrimEnd('/'); // pages for players; empty if there are none
    public static string RatingAddress => GetSetting("FENWAITH_RATE", ""); // where players can rate the game

    /// <summary>Address and name of another game by the same developers, as in "https://sky.example Sky Hunters".</summary>
    /// <param name="row">The game's row in the list of promoted games: HV, PL or FW.</param>
    public static string GetPromotedGame(string row) => GetSetting("FENWAITH_PROMOTED_" + row, "");

    private static string GetSetting(string name, string defaultValue) =>
        Environment.GetEnvironmentVariable(name) is { Length: > 0 } value ? value : defaultValue;
}
