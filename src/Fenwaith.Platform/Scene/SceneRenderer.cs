using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>
/// Draws what a camera sees in a single pass, in this order: solid objects from near to far, ground, sky, shadows, marks on the ground,
/// dust, light.
/// </summary>
internal sealed class SceneRenderer
{
    private readonly Shaders _shaders = new();
    private readonly VisibleModels _models = new();
    private readonly JointMatrices _jointMatrices = new();
    private readonly MeshDrawer _meshDrawer;
    private readonly BlendedTriangles _blendedTriangles;
    private readonly SkyDome _skyDome = new();
    private readonly SolidParticles _solidParticles;
    private readonly ShadowRenderer _shadows;
    private readonly SoftSpots _softSpots;
    private readonly OutlineRenderer _outlines;
    private readonly GroundRenderer _ground;
    private readonly TransparentRenderer _transparentModels;
    private readonly SeeThroughHoles _holes;
    private readonly List<VisibleModel> _modelsWithHoles = [];

    /// <summary>The light of the scene. It stays the same while a camera is drawn.</summary>
    private Atmosphere _atmosphere = new();

    public SceneRenderer(GpuCache gpuCache, bool hasGraphicsCard)
    {
        _meshDrawer = new(gpuCache, hasGraphicsCard);
        _blendedTriangles = new(_shaders.Blend);
        _solidParticles = new(_shaders.Particles, _meshDrawer);
        _shadows = new(gpuCache, _blendedTriangles);
        _softSpots = new(_blendedTriangles);
        _outlines = new(_shaders.Outline, _meshDrawer);
        _ground = new(_shaders.Ground, gpuCache, _meshDrawer);
        _transparentModels = new(_shaders, gpuCache, _meshDrawer);
        _holes = new(_shaders);
    }

    /// <summary>Number of triangles in the last frame, for measurements.</summary>
    public int DrawnTriangles => _meshDrawer.DrawnTriangles;

    /// <summary>Number of draw calls in the last frame, for measurements.</summary>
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
        var view = new View(camera, new(pixelArea.Left, pixelArea.Bottom, pixelArea.Width, pixelArea.Height));
        _atmosphere = Atmosphere.Current;
        _models.Collect(stage, view);
        _shaders.Begin(view, _atmosphere);
        _holes.Update(camera, view);

        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableColorBlend();
        DrawSolidModels();
        _solidParticles.Draw(stage.Emitters, view, _atmosphere);
        _outlines.Draw(_models.Outlines, viewport);
        _ground.Draw(_models.Ground, _atmosphere);
        if (!view.IsOrthographic && view.ShowsWorld) _skyDome.Draw(_shaders.Sky);
        _shadows.Draw(stage, view, _atmosphere);
        DrawInHoles();
        foreach (var visibleModel in _models.Transparent) _transparentModels.Draw(visibleModel);
        _softSpots.Draw(stage, view);
        DrawSeeThrough();
        EndArea();
    }

    /// <summary>Returns the camera's part of the window in pixels.</summary>
    private static (int Left, int Bottom, int Width, int Height) GetPixelArea(Camera camera, Viewport viewport)
    {
        var (x, y, width, height) = camera.View;
        var left = viewport.X + (int)(x * viewport.Width);
        var bottom = viewport.WindowHeight - viewport.Y - viewport.Height + (int)(y * viewport.Height);
        return (left, bottom, (int)(width * viewport.Width + 0.5f), (int)(height * viewport.Height + 0.5f));
    }

    /// <summary>Selects a part of the window and clears its depth buffer, so that a camera draws over earlier ones.</summary>
    private static void BeginArea((int Left, int Bottom, int Width, int Height) area)
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.Viewport(area.Left, area.Bottom, area.Width, area.Height);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(area.Left, area.Bottom, area.Width, area.Height);
        Rlgl.ColorMask(false, false, false, false);
        Rlgl.EnableDepthMask();
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
    }

    /// <summary>Selects the whole window again, and restores the settings that widgets need.</summary>
    private static void EndArea()
    {
        Rlgl.DisableScissorTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableColorBlend();
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
    }

    private void DrawSolidModels()
    {
        _modelsWithHoles.Clear();
        foreach (var visibleModel in _models.Solid)
        {
            if (_holes.MayAffect(visibleModel))
            {
                _modelsWithHoles.Add(visibleModel);
                Draw(visibleModel, _shaders.StaticWithHoles, _shaders.SkinnedWithHoles);
                continue;
            }
            var showsGrain = _atmosphere.HasGrain && visibleModel.Distance < Shaders.GrainReach;
            Draw(visibleModel, showsGrain ? _shaders.StaticNear : _shaders.StaticFar, _shaders.Skinned);
        }
    }

    /// <param name="staticProgram">Shader for static solid models whose vertices are in world coordinates.</param>
    /// <param name="skinnedProgram">Shader for all other models.</param>
    private void Draw(in VisibleModel visibleModel, ShaderProgram staticProgram, ShaderProgram skinnedProgram)
    {
        var (model, mesh, material, _) = visibleModel;
        var fogFactor = material.GetNumber("_Haze", defaultValue: 1);
        var isStatic = model is { Joints: null, Opacity: >= 1 } && model.Node.Matrix.IsIdentity && !material.HasSlot("_Burnt");
        var program = isStatic ? staticProgram : skinnedProgram;
        program.Use();
        if (!isStatic)
        {
            program.Set("uJoints", _jointMatrices.Get(model));
            program.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, 1));
            program.Set("uBurnt", material.GetNumber("_Burnt"));
            program.Set("uRim", _atmosphere.RimLightPower);
        }
        if (fogFactor != 1) program.Set("uFog", fogFactor / _atmosphere.FogReach);
        _meshDrawer.Draw(mesh);
        if (fogFactor != 1) program.Set("uFog", 1 / _atmosphere.FogReach);
    }

    /// <summary>Draws the see-through surfaces of models in the holes.</summary>
    private void DrawInHoles()
    {
        if (_modelsWithHoles.Count == 0) return;
        OpenGl.BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var visibleModel in _modelsWithHoles) Draw(visibleModel, _shaders.StaticInsideHoles, _shaders.SkinnedInsideHoles);
    }

    /// <summary>Draws models that are see-through as a whole. Their depth is drawn first, so that only their front is visible.</summary>
    private void DrawSeeThrough()
    {
        if (_models.SeeThrough.Count == 0) return;
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.ColorMask(false, false, false, false);
        foreach (var visibleModel in _models.SeeThrough) Draw(visibleModel, _shaders.StaticNear, _shaders.Skinned);
        Rlgl.ColorMask(true, true, true, true);
        OpenGl.BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var visibleModel in _models.SeeThrough)
        {
            _shaders.Skinned.Use();
            _shaders.Skinned.Set("uOpacity", visibleModel.Model.Opacity);
            Draw(visibleModel, _shaders.StaticNear, _shaders.Skinned);
        }
        _shaders.Skinned.Set("uOpacity", 0);
    }
}
