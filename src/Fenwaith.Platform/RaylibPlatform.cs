using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>The game's window with drawing, sound and input.</summary>
public sealed partial class RaylibPlatform : IPlatform
{
    private CardMemory _memory = null!;
    private ComingScene _coming = null!;
    private SceneRenderer _scene = null!;
    private Canvas _canvas = null!;
    private CoarsePicture _coarse = null!;
    private SoundDevice? _sound;
    private bool _hasCard, _isDrawn, _shinesThrough;

    /// <summary>Size of the window in pixels. If it's null, it suits the display.</summary>
    public (int Width, int Height)? WindowSize { get; init; }

    /// <summary>The window's icon in several sizes, as PNG files.</summary>
    public IReadOnlyList<byte[]> Icon { get; init; } = [];

    /// <summary>Whether to draw frames as fast as possible, for screenshots and measurements.</summary>
    public bool IsHurried { get; init; }

    /// <summary>Whether to use anti-aliasing. If it's null, that depends on whether there is a graphics card.</summary>
    public bool? IsSmooth { get; init; }

    /// <summary>Tells the player why the program ends without a window.</summary>
    public Action<string> Tell { get; init; } = Console.Error.WriteLine;

    /// <summary>Triangles and draw calls of the scene in the last frame.</summary>
    public int DrawnTriangles => _scene.DrawnTriangles;
    public int DrawCalls => _scene.Calls;

    internal Viewport Viewport { get; private set; }

    public void Open(int width, int height)
    {
        try
        {
            if (DisplayCheck.FindProblem() is { } problem) throw new NoWindowException(problem);
            _shinesThrough = DisplayCheck.ShinesThrough();
            Messages.Listen(Tell);
            (width, height) = WindowSize ?? (width, height);
            var isSmooth = IsSmooth ?? DisplayCheck.HasGraphicsCard() ?? true; // without a card, anti-aliasing halves the speed
            OpenWindow(width, height, isSmooth);
            (Device.GraphicsName, Device.GraphicsVendor) = (Driver.Name, Driver.Vendor);
            _hasCard = HasGraphicsCard(Device.GraphicsName);
            if (!_hasCard) DriverMemory.Keep();
            if (IsSmooth == null && isSmooth && !_hasCard)
            {
                Raylib.CloseWindow();
                OpenWindow(width, height, isSmooth: false);
            }
        }
        finally { DisplayCheck.Finish(); }
        ShowIcon();
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize((int)Bounds.SmallestWindow.X, (int)Bounds.SmallestWindow.Y);
        if (WindowSize == null && !IsHurried) ChooseSize();
        BeginPace(isInFront: true);
        ShiftQuestion.Wait(isInFront: true);
        _memory = new CardMemory();
        _coming = new ComingScene(_memory);
        _scene = new SceneRenderer(_memory, _hasCard);
        _coarse = new CoarsePicture();
        _canvas = new Canvas(_memory);
        if (!IsHurried) _sound = SoundDevice.Open();
    }

    private static void OpenWindow(int width, int height, bool isSmooth)
    {
        // The game goes on while it's minimised: others are fighting with this player, and with the bots that run on this computer.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (isSmooth ? ConfigFlags.Msaa4xHint : 0));
        Raylib.InitWindow(width, height, "Fenwaith");
    }

    private unsafe void ShowIcon()
    {
        if (Icon.Count == 0) return;
        var pictures = Icon.Select(static png => Raylib.LoadImageFromMemory(".png", png)).ToArray();
        fixed (Raylib_cs.Image* first = pictures) Raylib.SetWindowIcons(first, pictures.Length);
        foreach (var picture in pictures) Raylib.UnloadImage(picture);
    }

    public bool TakeIn(Node scene) => _coming.TakeIn(scene);

    public void Show(Stage stage)
    {
        Listen();
        _sound?.Follow(stage.Speakers);
        if (_isMinimised) return;
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        _memory.NextFrame();
        _scene.BeginFrame();
        _canvas.IsCoarse = Scenes.MainCamera is { IsCoarse: true };
        var (drawn, covered) = (0, FindCover(stage.Widgets));
        foreach (var camera in stage.Cameras)
        {
            DrawWidgets(stage.Widgets, ref drawn, below: camera.Order);
            if (camera.Order <= covered) continue;
            _scene.Draw(stage, camera, camera.IsCoarse ? _coarse.Begin(Viewport) : Viewport);
            if (camera.IsCoarse) _coarse.End(Viewport);
            if (camera == Scenes.MainCamera) DrawWritings(stage.Writings);
        }
        DrawWidgets(stage.Widgets, ref drawn, below: int.MaxValue);
        _isDrawn = true; // shown at the start of the next frame, so that a screenshot still finds it
    }

    /// <summary>Returns the order of the layer with a widget that covers the whole screen. Cameras below it needn't be drawn.</summary>
    private static int FindCover(List<Component> widgets)
    {
        var (covered, order, clips, faint) = (int.MinValue, 0, 0, (Fade?)null);
        foreach (var widget in widgets)
            switch (widget)
            {
                case ScreenLayer layer: order = layer.Order; break;
                case Clip: clips++; break;
                case ClipEnd: clips--; break;
                case Fade { Strength: < 1 } fade: faint ??= fade; break;
                case FadeEnd end when end == faint?.End: faint = null; break;
                case Plate plate when clips == 0 && faint == null && Canvas.HidesAll(plate): covered = order; break;
            }
        return covered;
    }

    private void DrawWritings(List<Label> writings)
    {
        if (writings.Count == 0) return;
        _canvas.Begin(Viewport, isStretched: true);
        foreach (var label in writings) _canvas.DrawInWorld(label);
        _canvas.End();
    }

    /// <summary>Draws the layers below the next camera. Widgets that belong to no layer are drawn on top of everything.</summary>
    private void DrawWidgets(List<Component> widgets, ref int drawn, int below)
    {
        if (drawn == widgets.Count) return;
        _canvas.Begin(Viewport);
        for (; drawn < widgets.Count; drawn++)
        {
            var order = widgets[drawn] switch
            {
                ScreenLayer layer => layer.Order,
                ViewportText or ViewportPicture => int.MaxValue,
                _ => int.MinValue,
            };
            if (order >= below && below < int.MaxValue) break;
            _canvas.Draw(widgets[drawn]);
        }
        _canvas.End();
    }

    /// <summary>
    /// Shows the last frame and waits for the next one. The library's own function for that isn't used, because it also saves a screenshot
    /// next to the game whenever F12 is pressed.
    /// </summary>
    private void Present()
    {
        if (_isDrawn)
        {
            _isDrawn = false;
            Rlgl.DrawRenderBatchActive();
            if (_shinesThrough) MakeOpaque();
            ListenUntilDrawn();
            Raylib.SwapScreenBuffer();
        }
        if (IsHurried) return;
        Rest();
        var now = Raylib.GetTime();
        if (_pace.MustLook(now)) LookAtDisplay(now);
        if (_pace.Next(now) is > 0 and var left) Raylib.WaitTime(left);
    }

    /// <summary>Makes all pixels opaque. The scene uses their opacity only for its shadows.</summary>
    private static void MakeOpaque()
    {
        Rlgl.ColorMask(false, false, false, true);
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        Rlgl.ColorMask(true, true, true, true);
    }

    /// <summary>Reads input while the driver finishes the frame, which takes most of the time without a graphics card.</summary>
    private void ListenUntilDrawn()
    {
        Listen();
        if (_hasCard || Driver.Mark() is not (not 0 and var picture)) return;
        while (!Driver.IsDone(picture, within: 10)) Listen();
        Driver.Forget(picture);
    }

    public unsafe byte[] Photo()
    {
        if (!_isDrawn) return [];
        var image = Raylib.LoadImageFromScreen();
        var size = 0;
        byte* bytes;
        fixed (byte* kind = ".png"u8) bytes = Raylib.ExportImageToMemory(image, (sbyte*)kind, &size);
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
        ShiftQuestion.Wait(isInFront: false);
        Present();
        _sound?.Dispose();
        Raylib.CloseWindow();
    }

    private static bool HasGraphicsCard(string name)
    {
        string[] drawnBySoftware = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "Basic Render"];
        return !drawnBySoftware.Any(part => name.Contains(part, StringComparison.OrdinalIgnoreCase));
    }
}
