namespace Fenwaith.Engine;

/// <summary>The data folder of this run, and everything that writes to it.</summary>
internal static class Storage
{
    private static DataFolder? _folder;

    public static FileWriter? Writer { get; private set; }
    public static string FolderPath => _folder?.Path ?? "";

    public static void Reset(GameOptions options)
    {
        Close();
        _folder = DataFolder.OpenFree(options.DataFolder);
        if (options.WritesLogFile) Log.WriteToFolder(_folder.Path);
        Writer = new FileWriter(_folder.Path, isBroken: _folder.IsBroken);
        Preferences.Load();
        Secrets.Load();
    }

    /// <summary>Saves changed values and logs failures of the writer. Called at the end of each frame.</summary>
    public static void EndFrame()
    {
        Preferences.Save();
        Writer?.LogFailures();
    }

    /// <summary>Waits until everything is on the disk.</summary>
    public static void Finish()
    {
        Preferences.Save();
        Writer?.Finish();
    }

    /// <summary>Releases the folder for another game.</summary>
    public static void Close()
    {
        Writer?.Dispose();
        _folder?.Dispose();
        (Writer, _folder) = (null, null);
        Log.Close();
    }
}
