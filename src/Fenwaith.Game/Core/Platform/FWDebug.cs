namespace Fenwaith.Game;

/// <summary>Writes to the log, optionally with a value in single quotes after the message.</summary>
public static class FWDebug
{
    private static readonly HashSet<string> _loggedMessages = [];

    private static readonly Lazy<Mesh> _lineMesh = new(static () =>
    {
        var line = new MeshBuilder();
        line.AddLathe(default, Vector3.UnitZ, 4, new Vector2(0, 0.005f), new Vector2(1, 0.005f));
        return line.ToMesh();
    });

    static FWDebug() => GameHost.GameStarting += _loggedMessages.Clear;

    public static bool IsActive => true;
    public static bool IsActiveRuntime => AppManager.IsDebugRuntime;

    public static void Log(string message) => Engine.Log.Info(message);
    public static void Log(string message, string? value) => Log(FormatMessage(message, value));
    public static void Log(string message, int value) => Log(FormatMessage(message, value));
    public static void Log(string message, float value) => Log(FormatMessage(message, value));
    public static void Log(string message, bool value) => Log(FormatMessage(message, value));

    public static void Log(string message, Vector2 value) =>
        Log(FormatMessage(message, string.Create(CultureInfo.InvariantCulture, $"({value.X:F1}, {value.Y:F1})")));

    public static void Log(string message, Vector3 value) =>
        Log(FormatMessage(message, string.Create(CultureInfo.InvariantCulture, $"({value.X:F1}, {value.Y:F1}, {value.Z:F1})")));

    public static void LogWarning(string message) => Engine.Log.Warn(message);
    public static void LogWarning(string message, string? value) => LogWarning(FormatMessage(message, value));
    public static void LogWarning(string message, bool value) => LogWarning(FormatMessage(message, value));
    public static void LogWarning(string message, int value) => LogWarning(FormatMessage(message, value));

    public static void LogError(string message) => Engine.Log.Error(message);

    public static void LogError(string message, string? value)
    {
        LogError(FormatMessage(message, value));
        if (IsActiveRuntime) ChatRoomScreen.Instance?.AddChatMessageToList(FormatMessage(message, value));
    }

    /// <summary>Logs a message only the first time it occurs. For messages that would otherwise be logged in every frame.</summary>
    public static void LogOnce(string message)
    {
        if (_loggedMessages.Add(message)) Log(message);
    }

    public static void LogWarningOnce(string message)
    {
        if (_loggedMessages.Add(message)) LogWarning(message);
    }

    public static void LogErrorOnce(string message)
    {
        if (_loggedMessages.Add(message)) LogError(message);
    }

    /// <summary>Logs a message about a caught exception or about the device.</summary>
    public static void LogRuntime(string message) => Engine.Log.Info(message);

    /// <summary>Draws a line in the world for one frame.</summary>
    public static void DrawLine(Vector3 from, Vector3 to, Color color)
    {
        if (from == to) return;
        var line = new Model { Mesh = _lineMesh.Value, Materials = { new Material(MaterialKind.Outline, color) } };
        Scenes.Root.Add(new Node("Line", position: from, scale: new(1, 1, Vector3.Distance(from, to))) { line });
        line.Node.Rotation = Rotations.LookAlong(to - from, Vector3.UnitY);
        line.Begin(DestroyAfterFrame(line.Node));
    }

    private static IEnumerator<Wait> DestroyAfterFrame(Node line)
    {
        yield return Wait.UntilDrawn();
        line.Destroy();
    }

    private static string FormatMessage(string message, object? value) =>
        string.Create(CultureInfo.InvariantCulture, $"{message} '{value}'");
}
