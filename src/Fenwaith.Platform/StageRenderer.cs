using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>Draws a frame: what the cameras see, and the layers of widgets between them and on top.</summary>
internal sealed class StageRenderer
{
    private readonly GpuCache _gpuCache = new();
    private readonly SceneUploader _sceneUploader;
    private readonly SceneRenderer _sceneRenderer;
    private readonly LowResolutionView _lowResolutionView = new();
    private readonly Canvas _canvas;

    public StageRenderer(bool hasGraphicsCard)
    {
        _sceneUploader = new(_gpuCache);
        _sceneRenderer = new(_gpuCache, hasGraphicsCard);
        _canvas = new(_gpuCache);
    }

    /// <summary>Number of triangles that were drawn for the scene in the last frame.</summary>
    public int DrawnTriangles => _sceneRenderer.DrawnTriangles;

    /// <summary>Number of draw calls for the scene in the last frame.</summary>
    public int DrawCalls => _sceneRenderer.DrawCalls;

    /// <summary>Sends the next part of a scene to the graphics card before it is shown.</summary>
    /// <returns>Whether everything in the scene has been sent.</returns>
    public bool UploadNextPart(Node scene) => _sceneUploader.UploadNextPart(scene);

    public void Draw(Stage stage, Viewport viewport)
    {
        _gpuCache.BeginFrame();
        _sceneRenderer.BeginFrame();
        _canvas.IsLowQuality = Scenes.MainCamera is { IsLowQuality: true };
        var (drawnWidgets, coveringOrder) = (0, FindCoveringLayer(stage.Widgets));
        foreach (var camera in stage.Cameras)
        {
            DrawWidgets(stage.Widgets, viewport, ref drawnWidgets, cameraOrder: camera.DrawingOrder);
            if (camera.DrawingOrder <= coveringOrder) continue;
            _sceneRenderer.Draw(stage, camera, camera.IsLowQuality ? _lowResolutionView.Begin(viewport) : viewport);
            if (camera.IsLowQuality) _lowResolutionView.End(viewport);
            if (camera == Scenes.MainCamera) DrawWorldLabels(stage.WorldLabels, viewport);
        }
        DrawWidgets(stage.Widgets, viewport, ref drawnWidgets, cameraOrder: int.MaxValue);
    }

    /// <summary>
    /// Returns the drawing order of the topmost layer that covers the whole screen. Cameras below it don't have to be drawn.
    /// </summary>
    private static int FindCoveringLayer(List<Component> widgets)
    {
        var coveringOrder = int.MinValue;
        var (order, clipDepth) = (0, 0);
        Fade? transparentFade = null; // the outermost one that the current widget belongs to
        foreach (var widget in widgets)
            switch (widget)
            {
                case ScreenLayer layer: order = layer.DrawingOrder; break;
                case Clip: clipDepth++; break;
                case ClipEnd: clipDepth--; break;
                case Fade { Opacity: < 1 } fade: transparentFade ??= fade; break;
                case FadeEnd fadeEnd when fadeEnd == transparentFade?.EndMarker: transparentFade = null; break;
                case RoundedPanel panel when clipDepth == 0 && transparentFade == null && PanelPainter.CoversScreen(panel):
                    coveringOrder = order; break;
            }
        return coveringOrder;
    }

    private void DrawWorldLabels(List<Label> labels, Viewport viewport)
    {
        if (labels.Count == 0) return;
        _canvas.Begin(viewport, isStretched: true);
        foreach (var label in labels) _canvas.DrawInWorld(label);
        _canvas.End();
    }

    /// <summary>Draws the layers below the next camera. Widgets that don't belong to a layer are drawn on top of everything.</summary>
    private void DrawWidgets(List<Component> widgets, Viewport viewport, ref int drawnWidgets, int cameraOrder)
    {
        if (drawnWidgets == widgets.Count) return;
        _canvas.Begin(viewport);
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
}
