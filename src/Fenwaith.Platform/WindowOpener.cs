namespace Fenwaith.Platform;

/// <summary>Thrown if the game can't open a window on this computer. The message tells the player what to do.</summary>
public sealed class NoWindowException(string message) : Exception(message);

/// <summary>Opens the game's window with the graphics settings that suit the computer.</summary>
internal sealed class WindowOpener
{
    /// <summary>Whether to use anti-aliasing, or null to use it only with a graphics card.</summary>
    public required bool? UsesAntiAliasing { get; init; }

    /// <summary>Tells the player why the program ends without a window, for errors after which raylib ends it at once.</summary>
    public required Action<string> ShowError { get; init; }

    /// <summary>The window's icon in several sizes, as PNG files.</summary>
    public required IReadOnlyList<byte[]> Icon { get; init; }

    /// <returns>What draws the window, and whether the desktop may show through it.</returns>
    public (GraphicsKind Graphics, bool IsTransparent) Open(int width, int height)
    {
        using var display = new DisplayCheck();
        if (display.Problem is { } problem) throw new NoWindowException(problem);
        var isTransparent = display.IsWindowTransparent();
        RaylibLog.Listen(ShowError);
        var graphics = CreateFastWindow(width, height, mayHaveGraphicsCard: display.HasGraphicsCard() ?? true);
        Device.Identity = Device.Identity with { GraphicsName = OpenGl.RendererName, GraphicsVendor = OpenGl.VendorName };
        if (graphics == GraphicsKind.Software) DriverMemory.KeepFreedMemory();
        ShowIcon();
        Raylib.SetExitKey(KeyboardKey.Null); // Escape must not end the game
        Raylib.SetWindowMinSize((int)Bounds.MinWindowSize.X, (int)Bounds.MinWindowSize.Y);
        return (graphics, isTransparent);
    }

    /// <summary>Creates the window, by default without anti-aliasing if there is no graphics card, because that halves the speed.</summary>
    private GraphicsKind CreateFastWindow(int width, int height, bool mayHaveGraphicsCard)
    {
        var isAntiAliased = UsesAntiAliasing ?? mayHaveGraphicsCard;
        CreateWindow(width, height, isAntiAliased);
        var graphics = GraphicsKinds.FromRendererName(OpenGl.RendererName);
        var isTooSlow = graphics == GraphicsKind.Software && isAntiAliased && UsesAntiAliasing == null;
        if (!isTooSlow) return graphics;
        // Only the open window could tell that there is no graphics card.
        Raylib.CloseWindow();
        CreateWindow(width, height, isAntiAliased: false);
        return graphics;
    }

    private static void CreateWindow(int width, int height, bool isAntiAliased)
    {
        // The game keeps running while it's minimised, because others play with this player and with the bots that run here.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (isAntiAliased ? ConfigFlags.Msaa4xHint : 0));
        Raylib.InitWindow(width, height, "Fenwaith");
    }

    private unsafe void ShowIcon()
    {
        if (Icon.Count == 0) return;
        var images = Icon.Select(static png => Raylib.LoadImageFromMemory(".png", png)).ToArray();
        fixed (Raylib_cs.Image* firstImage = images) Raylib.SetWindowIcons(firstImage, images.Length);
        foreach (var image in images) Raylib.UnloadImage(image);
    }
}

/// <summary>Speeds up drawing without a graphics card. The driver would allocate and free megabytes in each frame.</summary>
internal static unsafe class DriverMemory
{
    private const int TrimThreshold = -1, MapThreshold = -3; // M_TRIM_THRESHOLD and M_MMAP_THRESHOLD of the C function mallopt
    private const int MaxKeptBytes = 128 << 20, MaxBlockBytes = 32 << 20;

    /// <summary>Makes the process keep freed memory instead of returning it to the system. Only needed on Linux.</summary>
    public static void KeepFreedMemory()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "mallopt", out var functionAddress)) return;
        var setOption = (delegate* unmanaged<int, int, int>)functionAddress;
        setOption(TrimThreshold, MaxKeptBytes);
        setOption(MapThreshold, MaxBlockBytes);
    }
}

/// <summary>The kinds of hardware that can do the drawing, from slow to fast.</summary>
internal enum GraphicsKind
{
    /// <summary>The processor, because there is no graphics card.</summary>
    Software,
    Integrated,
    Dedicated,
}

internal static class GraphicsKinds
{
    private static readonly string[] _softwareRenderers = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "Basic Render"];

    /// <param name="rendererName">Name of the renderer as OpenGL reports it.</param>
    public static GraphicsKind FromRendererName(string rendererName)
    {
        if (_softwareRenderers.Any(name => rendererName.Contains(name, StringComparison.OrdinalIgnoreCase))) return GraphicsKind.Software;
        // Integrated graphics usually have this word in their name, and separate graphics cards don't.
        return rendererName.Contains("Graphics", StringComparison.Ordinal) ? GraphicsKind.Integrated : GraphicsKind.Dedicated;
    }
}
