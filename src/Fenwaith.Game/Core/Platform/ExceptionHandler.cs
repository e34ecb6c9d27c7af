namespace Fenwaith.Game;

/// <summary>Logs details about the machine after the first error of a run.</summary>
public static class ExceptionHandler
{
    private const int Megabyte = 1 << 20;
    private static bool _isExceptionHandlingSetup, _isMachineLogged;

    static ExceptionHandler() => GameHost.Starting += static () =>
    {
        _isExceptionHandlingSetup = false;
        _isMachineLogged = false;
    };

    /// <summary>
    /// Name of the current scene. While a map is loading, this is already the map's name, although the lobby is still open.
    /// </summary>
    public static string LoadedLevelName =>
        AppManager.IsInGame && Scenes.Name == AppConstant.SceneLobby ? GameConfig.GameSceneName : Scenes.Name;

    public static void Setup()
    {
        if (_isExceptionHandlingSetup) return;
        Log.Info("ExceptionHandler is ready.");
        if (!SystemUtils.IsReleased) return;
        _isExceptionHandlingSetup = true;
        Log.LineWritten += HandleException;
    }

    public static void HandleException(string condition, string stackTrace, LogKind type)
    {
        if (type is not (LogKind.Error or LogKind.Exception) || _isMachineLogged) return;
        _isMachineLogged = true;
        var name = type.ToString();
        LogMem(name);
        LogGfxMem(name);
        LogOS(name);
    }

    private static void LogMem(string type)
    {
        var megabytes = (int)Math.Min(int.MaxValue, GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / Megabyte);
        Log.Info($"{type} on a machine with {MathUtils.RoundToHundreds(megabytes)} MB");
    }

    private static void LogGfxMem(string type) =>
        Log.Info($"{type} with {MathUtils.RoundToHundreds(Device.GraphicsMegabytes)} MB for graphics");

    private static void LogOS(string type) => Log.Info($"{type} under {string.Join(", ", Device.System.Split('/'))}");
}
