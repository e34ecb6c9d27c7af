using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Times as the tables store them, in seconds since 1970, and as text for the games.</summary>
internal static class Times
{
    public static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public static string Text(long time) =>
        DateTimeOffset.FromUnixTimeSeconds(time).ToString(Records.TimeFormat, CultureInfo.InvariantCulture);
}
