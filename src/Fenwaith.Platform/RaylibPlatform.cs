using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>The game's window with drawing, sound and input, based on raylib.</summary>
public sealed partial class RaylibPlatform : IPlatform
{
    private GpuCache _gpuCache = null!;
    private SceneUploader _sceneUploader = null!;
    private SceneRenderer _sceneRenderer = null!;
    private Canvas _canvas = null!;
    private LowResolutionView _lowResolutionView = null!;
    private SoundDevice? _soundDevice;
    private bool _hasGraphicsCard, _hasUnpresentedFrame, _isWindowTransparent;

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
    public int DrawnTriangles => _sceneRenderer.DrawnTriangles;
    /// <summary>Number of draw calls for the scene in the last frame.</summary>
    public int DrawCalls => _sceneRenderer.DrawCalls;

    internal Viewport Viewport { get; private set; }

    public void Open(int width, int height)
    {
        try
        {
            if (DisplayCheck.FindProblem() is { } problem) throw new NoWindowException(problem);
            _isWindowTransparent = DisplayCheck.IsWindowTransparent();
            RaylibLog.Listen(ShowError);
            (width, height) = WindowSize ?? (width, height);
            // Without a graphics card, anti-aliasing halves the speed.
            var isAntiAliased = UsesAntiAliasing ?? DisplayCheck.HasGraphicsCard() ?? true;
            OpenWindow(width, height, isAntiAliased);
            (Device.GraphicsName, Device.GraphicsVendor) = (OpenGl.Name, OpenGl.VendorName);
            _hasGraphicsCard = HasGraphicsCard(Device.GraphicsName);
            if (!_hasGraphicsCard) DriverMemory.KeepFreedMemory();
            if (UsesAntiAliasing == null && isAntiAliased && !_hasGraphicsCard)
            {
                Raylib.CloseWindow();
                OpenWindow(width, height, isAntiAliased: false);
            }
        }
        finally { DisplayCheck.Finish(); }
        ShowIcon();
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize((int)Bounds.MinWindowSize.X, (int)Bounds.MinWindowSize.Y);
        if (WindowSize == null && !HasNoFrameLimit) ChooseWindowSize();
        ResetFramePacer(isInFront: true);
        StickyKeysPrompt.Update(isInFront: true);
        _gpuCache = new GpuCache();
        _sceneUploader = new SceneUploader(_gpuCache);
        _sceneRenderer = new SceneRenderer(_gpuCache, _hasGraphicsCard);
        _lowResolutionView = new LowResolutionView();
        _canvas = new Canvas(_gpuCache);
        if (!HasNoFrameLimit) _soundDevice = SoundDevice.Open();
    }

    private static void OpenWindow(int width, int height, bool isAntiAliased)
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

    public bool PrepareScene(Node scene) => _sceneUploader.UploadNextPart(scene);

    public void Show(Stage stage)
    {
        PollInput();
        _soundDevice?.Update(stage.Speakers);
        if (_isMinimised) return;
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        _gpuCache.BeginFrame();
        _sceneRenderer.BeginFrame();
        _canvas.IsLowQuality = Scenes.MainCamera is { IsLowQuality: true };
        var (drawnWidgets, coveringOrder) = (0, FindCoveringLayer(stage.Widgets));
        foreach (var camera in stage.Cameras)
        {
            DrawWidgets(stage.Widgets, ref drawnWidgets, cameraOrder: camera.DrawingOrder);
            if (camera.DrawingOrder <= coveringOrder) continue;
            _sceneRenderer.Draw(stage, camera, camera.IsLowQuality ? _lowResolutionView.Begin(Viewport) : Viewport);
            if (camera.IsLowQuality) _lowResolutionView.End(Viewport);
            if (camera == Scenes.MainCamera) DrawWorldLabels(stage.WorldLabels);
        }
        DrawWidgets(stage.Widgets, ref drawnWidgets, cameraOrder: int.MaxValue);
        _hasUnpresentedFrame = true; // the frame is only presented when the next one starts, so that screenshots can be taken until then
    }

    /// <summary>
    /// Returns the drawing order of the topmost layer that covers the whole screen. Cameras below it don't have to be drawn.
    /// </summary>
    private static int FindCoveringLayer(List<Component> widgets)
    {
        var (coveringOrder, order, clipDepth, transparentFade) = (int.MinValue, 0, 0, (Fade?)null);
        foreach (var widget in widgets)
            switch (widget)
            {
                case ScreenLayer layer: order = layer.DrawingOrder; break;
                case Clip: clipDepth++; break;
                case ClipEnd: clipDepth--; break;
                case Fade { Opacity: < 1 } fade: transparentFade ??= fade; break;
                case FadeEnd fadeEnd when fadeEnd == transparentFade?.EndMarker: transparentFade = null; break;
                case RoundedPanel panel when clipDepth == 0 && transparentFade == null && Canvas.CoversScreen(panel):
                    coveringOrder = order; break;
            }
        return coveringOrder;
    }

    private void DrawWorldLabels(List<Label> labels)
    {
        if (labels.Count == 0) return;
        _canvas.Begin(Viewport, isStretched: true);
        foreach (var label in labels) _canvas.DrawInWorld(label);
        _canvas.End();
    }

    /// <summary>Draws the layers below the next camera. Widgets that don't belong to a layer are drawn on top of everything.</summary>
    private void DrawWidgets(List<Component> widgets, ref int drawnWidgets, int cameraOrder)
    {
        if (drawnWidgets == widgets.Count) return;
        _canvas.Begin(Viewport);
        for (; drawnWidgets < widgets.Count; drawnWidgets++)
        {
            var order = widgets[drawnWidgets] switch
            {
                ScreenLayer layer => layer.DrawingOrder,
                ViewportText or ViewportImage => int.MaxValue,
                _ => int.MinValue,
            };
            if (order >= cameraOrder && cameraOrder < int.MaxValue) break;
            _canvas.Draw(widgets[drawnWidgets]);
        }
        _canvas.End();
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
        WaitWhileIdle();
        var now = Raylib.GetTime();
        if (_framePacer.IsCheckDue(now)) CheckDisplay(now);
        if (_framePacer.ScheduleNextFrame(now) is > 0 and var waitSeconds) Raylib.WaitTime(waitSeconds);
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
