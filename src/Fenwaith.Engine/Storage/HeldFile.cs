using System.IO;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>Handles files that another program has locked. A virus scanner or a backup releases them soon.</summary>
internal static class HeldFile
{
    /// <summary>Error code for a locked file on each system.</summary>
    public const int OnWindows = 32, OnLinux = 11, OnMac = 35;

    private const int MillisecondsBetweenTries = 50;

    /// <summary>Retries an operation while the file is locked, at most for the given time. Other errors are thrown at once.</summary>
    public static T Use<T>(int seconds, Func<T> use)
    {
        var end = Environment.TickCount64 + seconds * 1000;
        while (true)
        {
            try { return use(); }
            catch (IOException error) when (IsHeld(error) && Environment.TickCount64 < end) { Thread.Sleep(MillisecondsBetweenTries); }
        }
    }

    public static void Use(int seconds, Action use) => Use(seconds, () =>
    {
        use();
        return true;
    });

    public static bool IsHeld(string path)
    {
        try
        {
            File.OpenRead(path).Dispose();
            return false;
        }
        catch (IOException error) { return IsHeld(error); }
        catch (UnauthorizedAccessException) { return false; }
    }

    public static bool IsHeld(IOException error) => (error.HResult & 0xFFFF) is OnWindows or OnLinux or OnMac;
}
