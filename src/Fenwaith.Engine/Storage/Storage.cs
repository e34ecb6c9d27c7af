namespace Fenwaith.Engine;

/// <summary>The data folder of the running game, and everything that is written to it.</summary>
internal static class Storage
{
    private static DataFolder? _folder;

    public static FileWriter? Writer { get; private set; }
    public static string FolderPath => _folder?.FolderPath ?? "";

    public static void Reset(GameOptions options)
    {
        Close();
        _folder = options.DataFolder == null ? DataFolder.CreateTemporary() : DataFolder.OpenFreeFolder(options.DataFolder);
        if (options.WritesLogFile) Log.WriteToFolder(FolderPath);
        Writer = new FileWriter(FolderPath, isReadOnly: _folder.IsReadOnly);
        Preferences.Load();
        Secrets.Load();
    }

    /// <summary>Saves changed preferences and logs failed writes. Called at the end of each frame.</summary>
    public static void EndFrame()
    {
        Preferences.Save();
        Writer?.LogFailures();
    }

    /// <summary>Saves everything, and waits until each file has been written or has failed.</summary>
    public static void Finish()
    {
        Preferences.Save();
        Writer?.Finish();
    }

    public static void Close()
    {
        Writer?.Dispose();
        _folder?.Dispose();
        Writer = null;
        _folder = null;
        Log.Close();
    }
}
