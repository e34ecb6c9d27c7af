using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Timestamps, in seconds since 1970 for the database, and as text for the game.</summary>
internal static class Times
{
    public static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public static string Format(long time) =>
        DateTimeOffset.FromUnixTimeSeconds(time).ToString(Records.TimeFormat, CultureInfo.InvariantCulture);
}
