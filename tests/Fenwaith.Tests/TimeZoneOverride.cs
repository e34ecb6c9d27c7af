namespace Fenwaith.Tests;

/// <summary>
/// Changes this process's time zone for a test. Windows doesn't allow that, so there the tests only check that time passes.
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
