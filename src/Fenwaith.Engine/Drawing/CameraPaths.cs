namespace Fenwaith.Engine;

/// <summary>Places the cameras that follow a path.</summary>
internal static class CameraPaths
{
    public static void Place() { }
}
