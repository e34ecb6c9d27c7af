namespace Fenwaith.Server;

/// <summary>Converts timestamps: the database stores seconds since 1970, and the game reads text.</summary>
internal static class Timestamps
{
    public static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public static string Format(long time) =>
        DateTimeOffset.FromUnixTimeSeconds(time).ToString(Records.TimeFormat, CultureInfo.InvariantCulture);
}
