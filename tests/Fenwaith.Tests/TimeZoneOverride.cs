namespace Fenwaith.Tests;

/// <summary>
/// Changes the time zone of this process until this object is disposed. It has no effect on Windows, so the tests check less there.
/// </summary>
internal sealed class TimeZoneOverride : IDisposable
{
    public TimeZoneOverride(string name) => Change(name);

    public static void Change(string? name)
    {
        Environment.SetEnvironmentVariable("TZ", name);
        TimeZoneInfo.ClearCachedData();
    }

    public void Dispose() => Change(null);
}
