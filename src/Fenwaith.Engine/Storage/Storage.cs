namespace Fenwaith.Engine;

/// <summary>The data folder of this run and what writes to it.</summary>
internal static class Storage
{
    private static DataFolder? _folder;

    public static FileWriter? Writer { get; private set; }
    public static string Place => _folder?.Path ?? "";

    public static void Reset(GameOptions options)
    {
        Close();
        _folder = DataFolder.Take(options.DataFolder);
        if (options.KeepsLog) Log.KeepIn(_folder.Path);
        Writer = new FileWriter(_folder.Path, isBroken: _folder.IsBroken);
        Preferences.Load();
        Secrets.Load();
    }

    /// <summary>At the end of a frame: what changed goes to the writer, what failed to the log.</summary>
    public static void EndFrame()
    {
        Preferences.Save();
        Writer?.Complain();
    }

    /// <summary>Waits until all is on the disk.</summary>
    public static void Finish()
    {
        Preferences.Save();
        Writer?.Finish();
    }

    /// <summary>Lets another game have the folder.</summary>
    public static void Close()
    {
        Writer?.Dispose();
        _folder?.Dispose();
        (Writer, _folder) = (null, null);
        Log.Close();
    }
}
