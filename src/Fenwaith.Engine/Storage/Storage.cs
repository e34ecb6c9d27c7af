namespace Fenwaith.Engine;

/// <summary>The data folder of this run and the thread that writes to it.</summary>
internal static class Storage
{
    public static void Reset(GameOptions options) { }

    /// <summary>Waits until all is on the disk.</summary>
    public static void Finish() { }

    /// <summary>Lets another game have the folder.</summary>
    public static void Close() { }
}
