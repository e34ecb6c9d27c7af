using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>The game's window with drawing, sound and input, based on raylib.</summary>
public sealed class RaylibPlatform : IPlatform
{
    private readonly GameWindow _window = new();
    private readonly InputQueue _input = new();
    private readonly KeyboardReader _keyboard;
    private readonly PointerReader _pointer;

    // These exist once the window is open.
    private StageRenderer _renderer = null!;
    private FrameTimer _frameTimer = null!;
    private SoundDevice? _soundDevice;

    private bool _hasGraphicsCard, _hasUnpresentedFrame, _isWindowTransparent;
    private bool _hasFocus = true, _isMinimised;
    private (int Width, int Height) _windowSize;

    public RaylibPlatform()
    {
        _pointer = new(_input);
        _keyboard = new(_input, ToggleFullScreen);
    }

    /// <summary>Size of the window in pixels, or null to choose one that suits the display.</summary>
    public (int Width, int Height)? WindowSize { get; init; }

    /// <summary>The window's icon in several sizes, as PNG files.</summary>
    public IReadOnlyList<byte[]> Icon { get; init; } = [];

    /// <summary>Whether to draw frames as fast as possible, for screenshots and measurements.</summary>
    public bool HasNoFrameLimit { get; init; }

    /// <summary>Whether to use anti-aliasing, or null to use it only with a graphics card.</summary>
    public bool? UsesAntiAliasing { get; init; }

    /// <summary>Tells the player why the program ends without opening a window.</summary>
    public Action<string> ShowError { get; init; } = Console.Error.WriteLine;

    /// <summary>Number of triangles that were drawn for the scene in the last frame.</summary>
    public int DrawnTriangles => _renderer.DrawnTriangles;

    /// <summary>Number of draw calls for the scene in the last frame.</summary>
    public int DrawCalls => _renderer.DrawCalls;

    internal Viewport Viewport { get; private set; }

    public void Open(int width, int height)
    {
        OpenWindow(width, height);
        ShowIcon();
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize((int)Bounds.MinWindowSize.X, (int)Bounds.MinWindowSize.Y);
        if (WindowSize == null && !HasNoFrameLimit) GameWindow.ChooseSize(_hasGraphicsCard);
        _frameTimer = new(_hasGraphicsCard, PollInput);
        _frameTimer.Restart(isInFront: true);
        StickyKeysPrompt.Update(isInFront: true);
        _renderer = new(_hasGraphicsCard);
        if (!HasNoFrameLimit) _soundDevice = SoundDevice.Open();
    }

    private void OpenWindow(int width, int height)
    {
        using var display = new DisplayCheck();
        if (display.Problem is { } problem) throw new NoWindowException(problem);
        _isWindowTransparent = display.IsWindowTransparent();
        RaylibLog.Listen(ShowError);
        (width, height) = WindowSize ?? (width, height);
        // Without a graphics card, anti-aliasing halves the speed.
        var isAntiAliased = UsesAntiAliasing ?? display.HasGraphicsCard() ?? true;
        CreateWindow(width, height, isAntiAliased);
        (Device.GraphicsName, Device.GraphicsVendor) = (OpenGl.Name, OpenGl.VendorName);
        _hasGraphicsCard = HasGraphicsCard(Device.GraphicsName);
        if (!_hasGraphicsCard) DriverMemory.KeepFreedMemory();
        if (UsesAntiAliasing != null || !isAntiAliased || _hasGraphicsCard) return;
        Raylib.CloseWindow();
        CreateWindow(width, height, isAntiAliased: false);
    }

    private static void CreateWindow(int width, int height, bool isAntiAliased)
    {
        // The game keeps running while it's minimised, because others are playing with this player and with the bots that run on this
        // computer.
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

    public bool PrepareScene(Node scene) => _renderer.UploadNextPart(scene);

    public void Show(Stage stage)
    {
        PollInput();
        _soundDevice?.Update(stage.Speakers);
        if (_isMinimised) return;
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        _renderer.Draw(stage, Viewport);
        _hasUnpresentedFrame = true; // the frame is only presented when the next one starts, so that screenshots can be taken until then
    }

    public void ReadInput(GameHost game)
    {
        Present();
        Raylib.PollInputEvents();
        ReadWindowState(game);
        _pointer.UpdateCapture(isWindowInFront: _hasFocus && !_isMinimised);
        ReadKeysAndPointer();
        _input.SendToGame(game);
        _pointer.SendCapturedMovement(game);
    }

    /// <summary>
    /// Presents the last frame and waits for the next one. raylib's own function for this isn't used, because it also saves a screenshot
    /// next to the game whenever F12 is pressed.
    /// </summary>
    private void Present()
    {
        if (_hasUnpresentedFrame)
        {
            _hasUnpresentedFrame = false;
            Rlgl.DrawRenderBatchActive();
            if (_isWindowTransparent) MakeFrameOpaque();
            PollInputUntilDrawn();
            Raylib.SwapScreenBuffer();
        }
        if (HasNoFrameLimit) return;
        _frameTimer.WaitWhileIdle();
        var now = Raylib.GetTime();
        if (_frameTimer.IsCheckDue(now)) CheckDisplay(now);
        _frameTimer.WaitForNextFrame(now);
    }

    private void CheckDisplay(double now)
    {
        var display = Display.GetCurrent();
        _frameTimer.CheckVsync(now, display);
        if (!_isMinimised) _window.CorrectPlacement(display);
    }

    /// <summary>
    /// Makes all pixels opaque. The scene uses their alpha channel for shadows, which the desktop could mistake for transparency.
    /// </summary>
    private static void MakeFrameOpaque()
    {
        Rlgl.ColorMask(false, false, false, true);
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        Rlgl.ColorMask(true, true, true, true);
    }

    /// <summary>Polls input until the driver has finished the frame, which takes most of the time if there is no graphics card.</summary>
    private void PollInputUntilDrawn()
    {
        PollInput();
        if (_hasGraphicsCard || OpenGl.CreateFence() is not (not 0 and var fence)) return;
        while (!OpenGl.WaitForFence(fence, timeoutMilliseconds: 10)) PollInput();
        OpenGl.DeleteFence(fence);
    }

    /// <summary>
    /// Polls input once more within a frame. raylib only knows whether a button is down at the moment, so a click between two polls would
    /// be lost.
    /// </summary>
    private void PollInput()
    {
        Raylib.PollInputEvents();
        ReadKeysAndPointer();
    }

    /// <summary>Reads everything that the last poll has returned, because raylib discards it at the next one.</summary>
    private void ReadKeysAndPointer()
    {
        if (Raylib.WindowShouldClose()) App.Quit();
        _keyboard.Read();
        _pointer.Read(Viewport);
    }

    private void ToggleFullScreen()
    {
        _window.ToggleFullScreen();
        _pointer.DelayCapture();
    }

    private void ReadWindowState(GameHost game)
    {
        bool hasFocus = Raylib.IsWindowFocused(), isMinimised = Raylib.IsWindowMinimized();
        var size = (Width: Raylib.GetRenderWidth(), Height: Raylib.GetRenderHeight());
        if (size != _windowSize && !isMinimised) // ignore the size of a minimised window, which may be 0
        {
            _windowSize = size;
            game.Resize(size.Width, size.Height);
            Viewport = Viewport.FitInto(size.Width, size.Height);
            _pointer.ForgetPosition();
            _pointer.DelayCapture();
        }
        if (hasFocus != _hasFocus)
        {
            game.SetFocus(hasFocus);
            _frameTimer.Restart(isInFront: hasFocus);
            StickyKeysPrompt.Update(isInFront: hasFocus);
            _pointer.DelayCapture();
        }
        if (isMinimised != _isMinimised)
        {
            game.SetPaused(isMinimised);
            _pointer.DelayCapture();
        }
        (_hasFocus, _isMinimised) = (hasFocus, isMinimised);
    }

    public string? Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value ?? "");
    }

    public unsafe byte[] TakeScreenshot()
    {
        if (!_hasUnpresentedFrame) return [];
        var image = Raylib.LoadImageFromScreen();
        var size = 0;
        byte* bytes;
        fixed (byte* fileType = ".png"u8) bytes = Raylib.ExportImageToMemory(image, (sbyte*)fileType, &size);
        try { return bytes == null ? [] : new ReadOnlySpan<byte>(bytes, size).ToArray(); }
        finally
        {
            Raylib.MemFree(bytes);
            Raylib.UnloadImage(image);
        }
    }

    public void Dispose()
    {
        if (!Raylib.IsWindowReady()) return;
        StickyKeysPrompt.Update(isInFront: false);
        Present();
        _soundDevice?.Dispose();
        Raylib.CloseWindow();
    }

    private static bool HasGraphicsCard(string name)
    {
        string[] softwareRenderers = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "Basic Render"];
        return !softwareRenderers.Any(renderer => name.Contains(renderer, StringComparison.OrdinalIgnoreCase));
    }
}
