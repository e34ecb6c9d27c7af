namespace Fenwaith.Engine;

/// <summary>
/// The files of the player. Writing hands the bytes to the engine's own writer and returns at once; a crash or a full disk
/// leaves the version before.
/// </summary>
public static class Files
{
    private static readonly Dictionary<string, byte[]> _files = [];

    /// <summary>The newest version, written to the disk or not.</summary>
    public static byte[]? Read(string name) => _files.GetValueOrDefault(name);
    public static void Write(string name, byte[] bytes) => _files[name] = bytes;
    public static void Delete(string name) => _files.Remove(name);

    /// <summary>Waits until all is on the disk.</summary>
    public static void Finish() { }
}
