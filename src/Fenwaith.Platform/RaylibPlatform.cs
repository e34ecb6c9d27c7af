namespace Fenwaith.Platform;

/// <summary>The game's window with drawing, sound and input, based on raylib.</summary>
public sealed class RaylibPlatform : IPlatform
{
    private readonly GameWindow _window = new();
    private readonly InputDevices _inputDevices;

    private WindowParts? _windowParts;
    private WindowState _windowState = new(HasFocus: true, IsMinimised: false, Size: default);

    public RaylibPlatform() => _inputDevices = new(_window.ToggleFullScreen);

    /// <summary>Initial size of the window in pixels, or null to choose one that suits the display.</summary>
    public (int Width, int Height)? WindowSize { get; init; }
    public IReadOnlyList<byte[]> Icon { get; init; } = []; // the window's icon in several sizes, as PNG files

    /// <summary>Whether nobody is playing. Frames are then drawn as fast as possible, without sound.</summary>
    public bool IsUnattended { get; init; }
    // Whether to use anti-aliasing, or null to use it only with a graphics card.
    public bool? UsesAntiAliasing { get; init; }

    public Action<string> ShowError { get; init; } = Console.Error.WriteLine;
    public int DrawnTriangles => Parts.Renderer.DrawnTriangles;
    public int DrawCalls => Parts.Renderer.DrawCalls;

    public string? Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value ?? "");
    }

    internal Viewport Viewport { get; private set; }

    private WindowParts Parts => _windowParts ?? throw new InvalidOperationException("The window isn't open.");

    public void Open(int width, int height)
    {
        var size = WindowSize ?? (width, height);
        var (graphics, isTransparent) = new WindowOpener(this).Open(size.Width, size.Height);
        if (WindowSize == null && !IsUnattended) GameWindow.ChooseSize(graphics);
        var hasGraphicsCard = graphics != GraphicsKind.Software;
        var timer = new FrameTimer(hasGraphicsCard, IsIdle, PollInput);
        timer.Restart(isInFront: true);
        StickyKeysPrompt.Update(isInFront: true);
        _windowParts = new(
            new StageRenderer(hasGraphicsCard),
            new FramePresenter(hasGraphicsCard, isTransparent, PollInput),
            timer,
            IsUnattended ? null : SoundDevice.Open());
    }

    public bool PrepareScene(Node scene) => Parts.Renderer.UploadNextPart(scene);

    public void Draw(Stage stage)
    {
        PollInput();
        Parts.Sound?.Update(stage.Speakers);
        if (_windowState.IsMinimised) return;
        Parts.Presenter.BeginFrame();
        Parts.Renderer.Draw(stage, Viewport);
    }

    /// <summary>Shows the frame, waits until the next one is due, and then reads input, as late as possible.</summary>
    public void FinishFrame(GameHost game)
    {
        Parts.Presenter.Present();
        WaitForNextFrame();
        Raylib.PollInputEvents();
        ReadWindowState(game); // before the pointer, whose position depends on the window's size
        _inputDevices.UpdatePointerCapture(isWindowInFront: _windowState is { HasFocus: true, IsMinimised: false });
        _inputDevices.Read(Viewport);
        _inputDevices.SendToGame(game);
    }

    public byte[] TakeScreenshot() => Parts.Presenter.TakeScreenshot();

    public void Dispose()
    {
        if (!Raylib.IsWindowReady()) return;
        StickyKeysPrompt.Update(isInFront: false);
        _windowParts?.Presenter.Present();
        _windowParts?.Sound?.Dispose();
        Raylib.CloseWindow();
    }

    /// <summary>Whether to save power, because the player is using another window and isn't in a battle.</summary>
    private static bool IsIdle()
    {
        var isOutsideBattle = Scenes.MainCamera is { IsCloseUp: true }; // only battles show vehicles from farther away
        return isOutsideBattle && !Raylib.IsWindowFocused() && !Raylib.IsCursorOnScreen() && !Scenes.IsChanging;
    }

    /// <summary>Waits until the next frame is due, and adapts to the display about once a second.</summary>
    private void WaitForNextFrame()
    {
        if (IsUnattended) return;
        var timer = Parts.Timer;
        timer.WaitWhileIdle();
        var now = Raylib.GetTime();
        if (timer.IsCheckDue(now))
        {
            var display = Display.GetCurrent();
            timer.CheckVsync(now, display);
            if (!_windowState.IsMinimised) _window.FollowDisplays(display);
        }
        timer.WaitForNextFrame(now);
    }

    /// <summary>Polls input once more within a frame, because a click between two polls would be lost.</summary>
    private void PollInput()
    {
        Raylib.PollInputEvents();
        _inputDevices.Read(Viewport);
    }

    private void ReadWindowState(GameHost game)
    {
        var previousState = _windowState;
        _windowState = WindowState.Read(previousState);
        if (_windowState == previousState) return;

        var (hasFocus, isMinimised, size) = _windowState;
        var hasNewSize = size != previousState.Size;
        if (hasNewSize)
        {
            game.Resize(size.Width, size.Height);
            Viewport = Viewport.FitInto(size.Width, size.Height);
        }
        if (hasFocus != previousState.HasFocus)
        {
            game.SetFocus(hasFocus);
            Parts.Timer.Restart(isInFront: hasFocus);
            StickyKeysPrompt.Update(isInFront: hasFocus);
        }
        if (isMinimised != previousState.IsMinimised) game.SetPaused(isMinimised);
        _inputDevices.OnWindowChanged(hasNewSize);
    }

    /// <summary>The parts that only exist while the window is open.</summary>
    private sealed record WindowParts(
        StageRenderer Renderer, FramePresenter Presenter, FrameTimer Timer, SoundDevice? Sound);
}
