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
    private readonly PointerCapture _pointerCapture = new();

    private OpenWindow? _openWindow;
    private bool _hasFocus = true, _isMinimised;
    private (int Width, int Height) _windowSize;

    /// <summary>The parts that need a window.</summary>
    /// <param name="Sound">The sound device, or null if there is none.</param>
    private sealed record OpenWindow(StageRenderer Renderer, FramePresenter Presenter, FrameTimer Timer, SoundDevice? Sound);

    private OpenWindow Window => _openWindow ?? throw new InvalidOperationException("The window isn't open.");

    public RaylibPlatform()
    {
        _pointer = new(_input, _pointerCapture);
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
    public int DrawnTriangles => Window.Renderer.DrawnTriangles;

    /// <summary>Number of draw calls for the scene in the last frame.</summary>
    public int DrawCalls => Window.Renderer.DrawCalls;

    internal Viewport Viewport { get; private set; }

    public void Open(int width, int height)
    {
        (width, height) = WindowSize ?? (width, height);
        var opener = new WindowOpener { UsesAntiAliasing = UsesAntiAliasing, ShowError = ShowError, Icon = Icon };
        var (graphics, isTransparent) = opener.Open(width, height);
        if (WindowSize == null && !HasNoFrameLimit) GameWindow.ChooseSize(graphics);
        var hasGraphicsCard = graphics != GraphicsKind.Software;
        var timer = new FrameTimer(hasGraphicsCard, IsIdle, PollInput);
        timer.Restart(isInFront: true);
        StickyKeysPrompt.Update(isInFront: true);
        _openWindow = new(
            new StageRenderer(hasGraphicsCard),
            new FramePresenter(hasGraphicsCard, isTransparent, PollInput),
            timer,
            HasNoFrameLimit ? null : SoundDevice.Open());
    }

    /// <summary>
    /// Whether to save power with a low frame rate, because the player is using another window. False in battles (see
    /// <see cref="Camera.IsCloseUp"/>), while the pointer is over the game, and while a scene is loading.
    /// </summary>
    private static bool IsIdle() =>
        !Raylib.IsWindowFocused() && !Raylib.IsCursorOnScreen() && !Scenes.IsChanging && Scenes.MainCamera is { IsCloseUp: true };

    public bool PrepareScene(Node scene) => Window.Renderer.UploadNextPart(scene);

    public void Show(Stage stage)
    {
        PollInput();
        Window.Sound?.Update(stage.Speakers);
        if (_isMinimised) return;
        Window.Presenter.BeginFrame();
        Window.Renderer.Draw(stage, Viewport);
    }

    public void ReadInput(GameHost game)
    {
        Window.Presenter.Present();
        WaitForNextFrame();
        Raylib.PollInputEvents();
        ReadWindowState(game);
        _pointerCapture.Update(isWindowInFront: _hasFocus && !_isMinimised);
        ReadKeysAndPointer();
        _input.SendToGame(game);
        _pointerCapture.SendMovement(game);
    }

    private void WaitForNextFrame()
    {
        if (HasNoFrameLimit) return;
        var timer = Window.Timer;
        timer.WaitWhileIdle();
        var now = Raylib.GetTime();
        if (timer.IsCheckDue(now))
        {
            var display = Display.GetCurrent();
            timer.CheckVsync(now, display);
            if (!_isMinimised) _window.CorrectPlacement(display);
        }
        timer.WaitForNextFrame(now);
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
        _pointerCapture.Delay();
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
            _pointerCapture.Delay();
        }
        if (hasFocus != _hasFocus)
        {
            game.SetFocus(hasFocus);
            Window.Timer.Restart(isInFront: hasFocus);
            StickyKeysPrompt.Update(isInFront: hasFocus);
            _pointerCapture.Delay();
        }
        if (isMinimised != _isMinimised)
        {
            game.SetPaused(isMinimised);
            _pointerCapture.Delay();
        }
        (_hasFocus, _isMinimised) = (hasFocus, isMinimised);
    }

    public string? Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value ?? "");
    }

    public byte[] TakeScreenshot() => Window.Presenter.TakeScreenshot();

    public void Dispose()
    {
        if (!Raylib.IsWindowReady()) return;
        StickyKeysPrompt.Update(isInFront: false);
        _openWindow?.Presenter.Present();
        _openWindow?.Sound?.Dispose();
        Raylib.CloseWindow();
    }
}
