namespace Fenwaith.Tests;

/// <summary>
/// Changes the time zone of this process until this object is disposed. It has no effect on Windows, so the tests check less there.
/// </summary>
internal sealed class TimeZoneOverride : IDisposable
{
    public TimeZoneOverride(string timeZoneName) => SetTimeZone(timeZoneName);

    public static void SetTimeZone(string? timeZoneName)
    {
        Environment.SetEnvironmentVariable("TZ", timeZoneName);
        TimeZoneInfo.ClearCachedData();
    }

    public void Dispose() => SetTimeZone(null);
}
