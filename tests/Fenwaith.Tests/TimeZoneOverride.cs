namespace Fenwaith.Tests;

/// <summary>Changes the time zone of this process for a test. Windows doesn't allow this, so the tests check less there.</summary>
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
