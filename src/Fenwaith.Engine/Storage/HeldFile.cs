using System.IO;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>A file that another program has for itself. A virus scanner or a backup lets go of it soon.</summary>
internal static class HeldFile
{
    /// <summary>The number that this system gives to it.</summary>
    public const int OnWindows = 32, OnLinux = 11, OnMac = 35;

    private const int MillisecondsBetweenTries = 50;

    /// <summary>Tries again as long as the file is held, for so many seconds at most. Other failures come at once.</summary>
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
