namespace Fenwaith.Platform;

/// <summary>Draws what a camera sees: first everything solid, and then what is blended with it.</summary>
internal sealed class SceneRenderer
{
    private readonly Shaders _shaders = new();
    private readonly VisibleModels _models = new();
    private readonly MeshDrawer _meshDrawer;
    private readonly BlendedTriangles _blendedTriangles;
    private readonly SolidModelRenderer _solidModels;
    private readonly SolidParticles _solidParticles;
    private readonly OutlineRenderer _outlines;
    private readonly GroundRenderer _ground;
    private readonly SkyDome _skyDome = new();
    private readonly ShadowRenderer _shadows;
    private readonly BlobShadowRenderer _blobShadows;
    private readonly TransparentRenderer _transparentModels;
    private readonly DustRenderer _dust;
    private readonly LightRenderer _lights;

    public SceneRenderer(GpuCache gpuCache, bool hasGraphicsCard)
    {
        _meshDrawer = new(gpuCache, hasGraphicsCard);
        // Shared, because each user draws its triangles before the next one begins.
        _blendedTriangles = new(_shaders.Spots);
        _solidModels = new(_shaders, _meshDrawer);
        _solidParticles = new(_shaders.Particles, _meshDrawer);
        _outlines = new(_shaders.Outline, _meshDrawer);
        _ground = new(_shaders.Ground, gpuCache, _meshDrawer);
        _shadows = new(gpuCache, _blendedTriangles);
        _blobShadows = new(_blendedTriangles);
        _transparentModels = new(_shaders, gpuCache, _meshDrawer);
        _dust = new(_blendedTriangles);
        _lights = new(_blendedTriangles);
    }

    public int DrawnTriangles => _meshDrawer.DrawnTriangles;
    public int DrawCalls => _meshDrawer.DrawCalls + _blendedTriangles.DrawCalls;

    public void BeginFrame()
    {
        _meshDrawer.BeginFrame();
        _blendedTriangles.BeginFrame();
    }

    public void Draw(Stage stage, Camera camera, Viewport viewport)
    {
        var pixelArea = GetPixelArea(camera, viewport);
        if (pixelArea.Width <= 0 || pixelArea.Height <= 0) return;
        BeginArea(pixelArea);
        var view = new View(camera, pixelArea);
        var atmosphere = Atmosphere.Current;
        _models.Collect(stage, view);
        _shaders.SetLight(view, atmosphere);

        // Near objects come before the ground and the sky, most of which they hide.
        RenderState.BeginSolid();
        _solidModels.Draw(_models.Solid, camera, view, atmosphere);
        _solidParticles.Draw(stage.Emitters, view, atmosphere);
        // The width of outlines depends on the size of the screen, not of the camera's part of it.
        _outlines.Draw(_models.Outlines, viewport);
        _ground.Draw(_models.Ground, atmosphere);
        if (!view.IsOrthographic && view.ShowsWorld) _skyDome.Draw(_shaders.Sky);

        // Everything from here on is blended with what is behind it.
        _shadows.Draw(stage, view, atmosphere);
        _blobShadows.Draw(stage, view, atmosphere.ShadowColor);
        _solidModels.DrawInsideHoles(atmosphere);
        foreach (var visibleModel in _models.Transparent) _transparentModels.Draw(visibleModel);
        _dust.Draw(stage, view);
        _lights.Draw(stage, view);
        _solidModels.DrawSeeThrough(_models.SeeThrough, atmosphere);
        EndArea();
    }

    private static PixelArea GetPixelArea(Camera camera, Viewport viewport)
    {
        var (x, y, width, height) = camera.View;
        var left = viewport.X + (int)(x * viewport.Width);
        var bottom = viewport.WindowHeight - viewport.Y - viewport.Height + (int)(y * viewport.Height);
        return new(left, bottom, (int)(width * viewport.Width + 0.5f), (int)(height * viewport.Height + 0.5f));
    }

    /// <summary>Selects a part of the window, and clears its depth so that it covers earlier cameras.</summary>
    private static void BeginArea(PixelArea area)
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.Viewport(area.Left, area.Bottom, area.Width, area.Height);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(area.Left, area.Bottom, area.Width, area.Height);
        RenderState.SetColorWriting(isEnabled: false);
        Rlgl.EnableDepthMask();
        Rlgl.ClearScreenBuffers();
        RenderState.SetColorWriting(isEnabled: true);
    }

    private static void EndArea()
    {
        Rlgl.DisableScissorTest();
        RenderState.EndScene();
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
    }
}
