namespace Fenwaith.Game;

/// <summary>Settings for those who run the game's servers. Each has a default, which an environment variable replaces.</summary>
public static class Deployment
{
    /// <summary>
    /// Key that encrypts stored profiles, of which the first 16 characters count. Changing it makes all profiles unreadable.
    /// </summary>
    public static string CipherKey => Setting("FENWAITH_CIPHER_KEY", "w7Kf2mQx9LdR4vTz8BnHs3YcJ6gPe1Ua");

    /// <summary>First 8 characters of the device's own key, with which older games encrypted profiles. Needed to read those.</summary>
    public static string DevicePrefix => Setting("FENWAITH_DEVICE_PREFIX", "fw-drone");

    /// <summary>Key that scrambles the account ids of other services: 7 characters, the same for all players.</summary>
    public static string IdKey => Setting("FENWAITH_ID_KEY", "Wd4kP9s");

    /// <summary>This game's id at the service that provides video ads.</summary>
    public static string VideoAdsId => Setting("FENWAITH_VIDEOS_ID", "");

    /// <summary>Address of the players' web pages. Without it there are none.</summary>
    public static string WebAddress => Setting("FENWAITH_WEB", "").TrimEnd('/');

    /// <summary>Address at which players can rate the game. Without it they aren't asked to.</summary>
    public static string RateAddress => Setting("FENWAITH_RATE", "");

    /// <summary>Address and name of another game by the same developers, as in "https://sky.example Sky Hunters".</summary>
    /// <param name="row">The game's row in the list of promoted games: HV, PL or FW.</param>
    public static string GetPromotedGame(string row) => Setting("FENWAITH_PROMOTED_" + row, "");

    private static string Setting(string name, string usual) =>
        Environment.GetEnvironmentVariable(name) is { Length: > 0 } given ? given : usual;
}
