namespace Fenwaith.Tests;

/// <summary>Where this machine seems to be. On Windows one process can't have clocks of its own: tests then only see that time passes.</summary>
internal sealed class Zone : IDisposable
{
    public Zone(string name) => Change(name);

    public static void Change(string? name)
    {
        Environment.SetEnvironmentVariable("TZ", name);
        TimeZoneInfo.ClearCachedData();
    }

    public void Dispose() => Change(null);
}
