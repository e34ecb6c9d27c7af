namespace Fenwaith.Platform;

/// <summary>Draws a frame: what the cameras see, and the widgets between and on top.</summary>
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

    public int DrawnTriangles => _sceneRenderer.DrawnTriangles;
    public int DrawCalls => _sceneRenderer.DrawCalls;

    public bool UploadNextPart(Node scene) => _sceneUploader.UploadNextPart(scene);

    public void Draw(Stage stage, Viewport viewport)
    {
        _gpuCache.BeginFrame();
        _sceneRenderer.BeginFrame();
        var mainCamera = Scenes.MainCamera;
        _canvas.IsLowQuality = mainCamera is { IsLowQuality: true };
        Widgets.Current.Zoom = viewport.Zoom; // for scroll areas, which move by whole pixels

        var coveringOrder = WidgetLayers.FindCoveringLayer(stage.Widgets);
        var nextWidget = 0; // index of the first widget that hasn't been drawn yet
        foreach (var camera in stage.Cameras)
        {
            var firstWidgetAbove = WidgetLayers.FindFirstWidgetAbove(stage.Widgets, nextWidget, camera);
            DrawWidgets(stage.Widgets, nextWidget, firstWidgetAbove, viewport);
            nextWidget = firstWidgetAbove;
            var isCovered = coveringOrder != null && camera.DrawingOrder <= coveringOrder;
            if (isCovered) continue;
            DrawScene(stage, camera, viewport);
            if (camera == mainCamera) DrawWorldLabels(stage.WorldLabels, camera, viewport);
        }
        DrawWidgets(stage.Widgets, nextWidget, stage.Widgets.Count, viewport);
    }

    private void DrawScene(Stage stage, Camera camera, Viewport viewport)
    {
        if (!camera.IsLowQuality)
        {
            _sceneRenderer.Draw(stage, camera, viewport);
            return;
        }
        var smallViewport = _lowResolutionView.Begin(viewport);
        _sceneRenderer.Draw(stage, camera, smallViewport);
        _lowResolutionView.End(viewport);
    }

    private void DrawWorldLabels(List<Label> labels, Camera camera, Viewport viewport)
    {
        if (labels.Count == 0) return;
        _canvas.Begin(viewport, isStretched: true);
        foreach (var label in labels) _canvas.DrawInWorld(label, camera);
        _canvas.End();
    }

    private void DrawWidgets(List<Component> widgets, int startIndex, int endIndex, Viewport viewport)
    {
        if (startIndex == endIndex) return;
        _canvas.Begin(viewport);
        for (var i = startIndex; i < endIndex; i++) _canvas.Draw(widgets[i]);
        _canvas.End();
    }
}
