namespace Fenwaith.Game;

/// <summary>Settings for operators of game servers. Each has a default value that an environment variable can override.</summary>
public static class Deployment
{
    /// <summary>
    /// Key for encrypting stored profiles. Only its first 16 characters are used. Changing it makes all existing profiles unreadable.
    /// </summary>
    public static string CipherKey => GetSetting("FENWAITH_CIPHER_KEY", "w7Kf2mQx9LdR4vTz8BnHs3YcJ6gPe1Ua");

    /// <summary>
    /// First 8 characters of the device's key. Older versions of the game encrypted profiles with it, so it is needed to read those.
    /// </summary>
    public static string DevicePrefix => GetSetting("FENWAITH_DEVICE_PREFIX", "fw-drone");

    /// <summary>Key that scrambles the ids of third-party accounts: 7 characters, the same for all players.</summary>
    public static string IdKey => GetSetting("FENWAITH_ID_KEY", "Wd4kP9s");

    /// <summary>This game's id at the service that provides video ads.</summary>
    public static string VideoAdsId => GetSetting("FENWAITH_VIDEOS_ID", "");

    /// <summary>Address of the game's web pages for players. Empty if there are none.</summary>
    public static string WebAddress => GetSetting("FENWAITH_WEB", "").TrimEnd('/');

    /// <summary>Address at which players can rate the game. If empty, they are never asked to.</summary>
    public static string RateAddress => GetSetting("FENWAITH_RATE", "");

    /// <summary>Address and name of another game by the same developers, as in "https://sky.example Sky Hunters".</summary>
    /// <param name="row">The game's row in the list of promoted games: HV, PL or FW.</param>
    public static string GetPromotedGame(string row) => GetSetting("FENWAITH_PROMOTED_" + row, "");

    private static string GetSetting(string name, string usual) =>
        Environment.GetEnvironmentVariable(name) is { Length: > 0 } given ? given : usual;
}
