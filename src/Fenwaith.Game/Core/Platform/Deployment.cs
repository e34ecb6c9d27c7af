namespace Fenwaith.Game;

/// <summary>
/// Values that whoever runs the game's servers may choose. Each has a default; an environment variable of its name replaces it.
/// </summary>
public static class Deployment
{
    /// <summary>Key of the stored profiles' cipher: its first 16 characters count. Another one makes all profiles unreadable.</summary>
    public static string CipherKey => Setting("FENWAITH_CIPHER_KEY", "w7Kf2mQx9LdR4vTz8BnHs3YcJ6gPe1Ua");

    /// <summary>Begins the key that belonged to one device: 8 characters. Profiles of older games can be read with it.</summary>
    public static string DevicePrefix => Setting("FENWAITH_DEVICE_PREFIX", "fw-drone");

    /// <summary>Scrambles the account ids of other services: 7 characters, the same for all players.</summary>
    public static string IdKey => Setting("FENWAITH_ID_KEY", "Wd4kP9s");

    /// <summary>By which the videos' service knows this game.</summary>
    public static string VideosId => Setting("FENWAITH_VIDEOS_ID", "");

    /// <summary>Where the players' pages are. Without it there are none.</summary>
    public static string WebAddress => Setting("FENWAITH_WEB", "").TrimEnd('/');

    /// <summary>Where the game can be rated. Without it nobody is asked.</summary>
    public static string RateAddress => Setting("FENWAITH_RATE", "");

    /// <summary>Another game of the makers, as in "https://sky.example Sky Hunters".</summary>
    /// <param name="row">Its row among them: HV, PL or FW.</param>
    public static string Promoted(string row) => Setting("FENWAITH_PROMOTED_" + row, "");

    private static string Setting(string name, string usual) =>
        Environment.GetEnvironmentVariable(name) is { Length: > 0 } given ? given : usual;
}
