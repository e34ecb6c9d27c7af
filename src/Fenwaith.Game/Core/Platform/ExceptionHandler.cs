namespace Fenwaith.Game;

/// <summary>Logs details about the machine after the first error of a run.</summary>
public static class ExceptionHandler
{
    private const int BytesPerMegabyte = 1 << 20;
    private static bool _isSetUp, _isMachineLogged;

    static ExceptionHandler() => GameHost.GameStarting += static () =>
    {
        _isSetUp = false;
        _isMachineLogged = false;
    };

    /// <summary>Name of the current scene. While a map is loading, this is already the map's name.</summary>
    public static string LoadedLevelName =>
        GameScenes.IsInBattle && Scenes.Name == AppConstant.SceneLobby ? GameConfig.GameSceneName : Scenes.Name;

    public static void Setup()
    {
        if (_isSetUp) return;
        Log.Info("ExceptionHandler is ready.");
        if (!SystemUtils.IsReleased) return;
        _isSetUp = true;
        Log.LineWritten += HandleException;
    }

    public static void HandleException(string condition, string stackTrace, LogKind type)
    {
        if (type is not (LogKind.Error or LogKind.Exception) || _isMachineLogged) return;
        _isMachineLogged = true;
        var errorKind = type.ToString();
        LogMem(errorKind);
        LogGfxMem(errorKind);
        LogOS(errorKind);
    }

    private static void LogMem(string errorKind)
    {
        var megabytes = (int)Math.Min(int.MaxValue, GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / BytesPerMegabyte);
        Log.Info($"{errorKind} on a machine with {MathUtils.RoundToHundreds(megabytes)} MB");
    }

    private static void LogGfxMem(string errorKind) =>
        Log.Info($"{errorKind} with {MathUtils.RoundToHundreds(Device.GraphicsMegabytes)} MB for graphics");

    private static void LogOS(string errorKind) => Log.Info($"{errorKind} under {string.Join(", ", Device.Identity.SystemName.Split('/'))}");
}
