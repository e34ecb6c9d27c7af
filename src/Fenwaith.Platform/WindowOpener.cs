namespace Fenwaith.Platform;

/// <summary>Thrown if the game can't open a window on this computer. The message tells the player what to do.</summary>
public sealed class NoWindowException(string message) : Exception(message);

/// <summary>Opens the game's window with the graphics settings that suit the computer.</summary>
internal sealed class WindowOpener(RaylibPlatform options)
{
    /// <returns>What draws the window, and whether the desktop may show through it.</returns>
    public (GraphicsKind Graphics, bool IsTransparent) Open(int width, int height)
    {
        using var display = new DisplayCheck();
        if (display.Problem is { } problem) throw new NoWindowException(problem);
        var isTransparent = display.IsWindowTransparent();
        RaylibLog.Listen(options.ShowError);
        var graphics = CreateFastWindow(width, height, isSoftwareKnown: display.HasGraphicsCard() == false);
        Device.Identity = Device.Identity with { GraphicsName = OpenGl.RendererName, GraphicsVendor = OpenGl.VendorName };
        if (graphics == GraphicsKind.Software) DriverMemory.KeepFreedMemory();
        ShowIcon();
        Raylib.SetExitKey(KeyboardKey.Null); // Escape must not end the game
        Raylib.SetWindowMinSize((int)Bounds.MinWindowSize.X, (int)Bounds.MinWindowSize.Y);
        return (graphics, isTransparent);
    }

    /// <summary>Creates the window. By default, it is anti-aliased only with a graphics card.</summary>
    /// <param name="isSoftwareKnown">Whether it is certain that there is no graphics card.</param>
    private GraphicsKind CreateFastWindow(int width, int height, bool isSoftwareKnown)
    {
        var isAntiAliased = options.UsesAntiAliasing ?? !isSoftwareKnown;
        CreateWindow(width, height, isAntiAliased);
        var graphics = GraphicsKinds.FromRendererName(OpenGl.RendererName);
        var isTooSlow = graphics == GraphicsKind.Software && isAntiAliased && options.UsesAntiAliasing == null;
        if (!isTooSlow) return graphics;
        Raylib.CloseWindow();
        CreateWindow(width, height, isAntiAliased: false);
        return graphics;
    }

    private static void CreateWindow(int width, int height, bool isAntiAliased)
    {
        // The game keeps running while it's minimised, because others play with this player and with the bots that run
        // here.
        var flags = ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow;
        if (isAntiAliased) flags |= ConfigFlags.Msaa4xHint;
        Raylib.SetConfigFlags(flags);
        Raylib.InitWindow(width, height, "Fenwaith");
    }

    private unsafe void ShowIcon()
    {
        if (options.Icon.Count == 0) return;
        var images = options.Icon.Select(static png => Raylib.LoadImageFromMemory(".png", png)).ToArray();
        fixed (Raylib_cs.Image* firstImage = images) Raylib.SetWindowIcons(firstImage, images.Length);
        foreach (var image in images) Raylib.UnloadImage(image);
    }
}

/// <summary>Settings for the memory that the graphics driver uses when there is no graphics card.</summary>
internal static unsafe class DriverMemory
{
    // M_TRIM_THRESHOLD and M_MMAP_THRESHOLD of the C function mallopt
    private const int TrimThresholdOption = -1, MapThresholdOption = -3;
    private const int MaxKeptBytes = 128 << 20, MaxBlockBytes = 32 << 20;

    /// <summary>Keeps memory that the driver would otherwise free and get again in each frame, on Linux.</summary>
    public static void KeepFreedMemory()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "mallopt", out var functionAddress)) return;
        var setOption = (delegate* unmanaged<int, int, int>)functionAddress;
        setOption(TrimThresholdOption, MaxKeptBytes);
        setOption(MapThresholdOption, MaxBlockBytes);
    }
}
