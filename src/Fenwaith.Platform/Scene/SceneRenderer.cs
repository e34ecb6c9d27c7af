using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>
/// Draws what a camera sees in a single pass, in this order: solid objects from near to far, ground, sky, shadows, marks on the ground,
/// dust, light.
/// </summary>
internal sealed partial class SceneRenderer(GpuCache gpuCache, bool hasGraphicsCard)
{
    private readonly record struct VisibleModel(Model Model, Mesh Mesh, Material Material, float Distance);

    private static readonly Comparison<VisibleModel> _nearestFirst = static (a, b) => a.Distance.CompareTo(b.Distance);
    private static readonly Comparison<VisibleModel> _farthestFirst = static (a, b) => b.Distance.CompareTo(a.Distance);

    /// <summary>Height of the screen to which pixel widths in materials refer.</summary>
    private const float ReferenceHeight = 900;

    private const float LowQualityLodFactor = 5;

    /// <summary>
    /// Number of triangles after which the driver is told to start drawing if there is no graphics card. Otherwise it would do nothing
    /// until the frame is complete.
    /// </summary>
    private const int TrianglesPerFlush = 4000;

    private readonly Shaders _shaders = new();
    private readonly BlendedTriangles _blendedTriangles = new();
    private readonly List<VisibleModel> _solidModels = [], _outlineModels = [], _groundModels = [];
    private readonly List<VisibleModel> _transparentModels = [], _seeThroughModels = [];
    private readonly Matrix4x4[] _jointMatrices = new Matrix4x4[Shaders.MaxJoints];
    private View _view;
    private Atmosphere _atmosphere = new();
    private int _layerMask;

    /// <summary>Factor for distances when choosing simpler versions of models. It is above 1 with low graphics quality.</summary>
    private float _lodFactor;

    private float _glowFadeDistance;

    /// <summary>How quickly dust fades as it comes closer to the camera.</summary>
    private float _dustFadeRate;

    /// <summary>The camera's part of the window in pixels: left, bottom, width and height.</summary>
    private Vector4 _viewRect;

    /// <summary>Number of triangles in the last frame, for measurements.</summary>
    public int DrawnTriangles { get; private set; }
    /// <summary>Number of draw calls in the last frame, for measurements.</summary>
    public int DrawCalls { get; private set; }

    public void BeginFrame() => (DrawnTriangles, DrawCalls) = (0, 0);

    public void Draw(Stage stage, Camera camera, Viewport viewport)
    {
        if (!BeginView(camera, viewport)) return;
        _lodFactor = camera is { IsLowQuality: true, IsCloseUp: false } ? LowQualityLodFactor : 1;
        _glowFadeDistance = camera.GlowFadeDistance;
        _dustFadeRate = DustFadeFactor / MathF.Tan(camera.FieldOfView * MathF.PI / 360);
        CollectVisible(stage);
        _shaders.Begin(_view, _atmosphere);
        SetHoles(camera);

        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableColorBlend();
        foreach (var visibleModel in _solidModels) DrawSolid(visibleModel);
        DrawSolidParticles(stage.Emitters);
        DrawOutlines(viewport);
        DrawGround();
        if (camera.OrthoHeight <= 0 && (_layerMask & 1) != 0) DrawSky();
        DrawShadows(stage);
        DrawInHoles();
        foreach (var visibleModel in _transparentModels) DrawTransparent(visibleModel);
        DrawSpots(stage);
        DrawSeeThrough();

        Rlgl.DisableScissorTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableColorBlend();
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
    }

    /// <summary>
    /// Selects the camera's part of the window and clears its depth buffer, so that the camera draws over earlier ones. Returns false if
    /// that part is empty.
    /// </summary>
    private bool BeginView(Camera camera, Viewport viewport)
    {
        var (x, y, width, height) = camera.View;
        var left = viewport.X + (int)(x * viewport.Width);
        var bottom = viewport.WindowHeight - viewport.Y - viewport.Height + (int)(y * viewport.Height);
        var (pixelWidth, pixelHeight) = ((int)(width * viewport.Width + 0.5f), (int)(height * viewport.Height + 0.5f));
        if (pixelWidth <= 0 || pixelHeight <= 0) return false;
        Rlgl.DrawRenderBatchActive();
        Rlgl.Viewport(left, bottom, pixelWidth, pixelHeight);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(left, bottom, pixelWidth, pixelHeight);
        Rlgl.ColorMask(false, false, false, false);
        Rlgl.EnableDepthMask();
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
        _view = new View(camera);
        _atmosphere = Atmosphere.Current;
        _layerMask = camera.Mask;
        _viewRect = new(left, bottom, pixelWidth, pixelHeight);
        return true;
    }

    /// <summary>Whether the camera draws the layer of a component.</summary>
    private bool IsLayerVisible(Component component) => (_layerMask >> component.Node.Layer & 1) != 0;

    /// <summary>Finds the models that the camera sees, and sorts them by the way they are drawn.</summary>
    private void CollectVisible(Stage stage)
    {
        _solidModels.Clear();
        _outlineModels.Clear();
        _groundModels.Clear();
        _transparentModels.Clear();
        _seeThroughModels.Clear();
        foreach (var model in stage.Models)
        {
            if (model.Mesh == null || !IsLayerVisible(model)) continue;
            var (min, max) = GetBoundingBox(model);
            var distance = Vector3.Distance(Vector3.Clamp(_view.Eye, min, max), _view.Eye);
            if (distance > model.DrawDistance || !_view.IsBoxVisible(min, max)) continue;
            var mesh = model.Mesh;
            // Keep the ground detailed up to a greater distance than other models, or roads would look blurred.
            var distanceFactor = model.Materials is [{ Kind: MaterialKind.Ground }, ..] ? MathF.Sqrt(_lodFactor) : _lodFactor;
            for (var i = 0; i < model.Lods.Count && distance * distanceFactor > model.Lods[i].MinDistance; i++) mesh = model.Lods[i].Mesh;
            if (model.Materials.Count == 0) _solidModels.Add(new(model, mesh, DefaultMaterial, distance));
            foreach (var material in model.Materials)
                GetModelList(material.Kind, model.Opacity < 1)?.Add(new(model, mesh, material, distance));
        }
        _solidModels.Sort(_nearestFirst); // nearest first, so that pixels hidden behind them are skipped
        _groundModels.Sort(_nearestFirst);
        _transparentModels.Sort(_farthestFirst);
    }

    private List<VisibleModel>? GetModelList(MaterialKind kind, bool isSeeThrough) => kind switch
    {
        MaterialKind.Solid => isSeeThrough ? _seeThroughModels : _solidModels,
        MaterialKind.Ground => _groundModels,
        MaterialKind.Outline => isSeeThrough ? null : _outlineModels, // the hidden lines of an outline would show through the model
        _ => _transparentModels,
    };

    private static readonly Material DefaultMaterial = new(MaterialKind.Solid, Color.White);

    /// <summary>
    /// Returns the bounding box of a model in the world. For a model with joints, this is an estimate with room for their movements.
    /// </summary>
    private static (Vector3, Vector3) GetBoundingBox(Model model)
    {
        var (min, max) = model.Mesh!.BoundingBox;
        if (model.Joints == null)
        {
            var matrix = model.Node.Matrix;
            if (matrix.IsIdentity) return (min, max);
            var (centre, halfSize) = (Vector3.Transform((min + max) / 2, matrix), (max - min) / 2);
            var worldHalfSize = Vector3.Abs(new Vector3(matrix.M11, matrix.M12, matrix.M13)) * halfSize.X
                + Vector3.Abs(new Vector3(matrix.M21, matrix.M22, matrix.M23)) * halfSize.Y
                + Vector3.Abs(new Vector3(matrix.M31, matrix.M32, matrix.M33)) * halfSize.Z;
            return (centre - worldHalfSize, centre + worldHalfSize);
        }
        var size = new Vector3(Vector3.Max(Vector3.Abs(min), Vector3.Abs(max)).Length() * 1.5f * model.Node.WorldScale.Y);
        return (model.Node.Position - size, model.Node.Position + size);
    }

    private void DrawSolid(in VisibleModel visibleModel)
    {
        if (!MayNeedHole(visibleModel))
        {
            var showsGrain = _atmosphere.HasGrain && visibleModel.Distance < Shaders.GrainReach;
            Draw(visibleModel, showsGrain ? _shaders.StaticNear : _shaders.StaticFar, _shaders.Skinned);
            return;
        }
        _modelsWithHoles.Add(visibleModel);
        Draw(visibleModel, _shaders.StaticWithHoles, _shaders.SkinnedWithHoles);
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
            program.Set("uJoints", GetJointMatrices(model));
            program.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, 1));
            program.Set("uBurnt", material.GetNumber("_Burnt"));
            program.Set("uRim", _atmosphere.RimLightPower);
        }
        if (fogFactor != 1) program.Set("uFog", fogFactor / _atmosphere.FogReach);
        DrawMesh(mesh);
        if (fogFactor != 1) program.Set("uFog", 1 / _atmosphere.FogReach);
    }

    private ReadOnlySpan<Matrix4x4> GetJointMatrices(Model model)
    {
        if (model.Joints is not { Count: > 0 } joints)
        {
            _jointMatrices[0] = model.Node.Matrix;
            return _jointMatrices.AsSpan(0, 1);
        }
        var count = Math.Min(joints.Count, Shaders.MaxJoints);
        for (var i = 0; i < count; i++) _jointMatrices[i] = joints[i].Matrix;
        return _jointMatrices.AsSpan(0, count);
    }

    private void DrawMesh(Mesh mesh, float fraction = 1)
    {
        var gpuMesh = gpuCache.Get(mesh);
        gpuMesh.Draw(fraction);
        var flushCount = DrawnTriangles / TrianglesPerFlush;
        DrawnTriangles += (int)(gpuMesh.TriangleCount * fraction);
        DrawCalls++;
        if (!hasGraphicsCard && DrawnTriangles / TrianglesPerFlush > flushCount) OpenGl.Flush();
    }

    private void DrawOutlines(Viewport viewport)
    {
        if (_outlineModels.Count == 0) return;
        var program = _shaders.Outline;
        program.Use();
        program.Set("uPixelSize", new Vector2(2f / viewport.Width, 2f / viewport.Height));
        foreach (var (model, mesh, material, _) in _outlineModels)
        {
            program.Set("uJoints", GetJointMatrices(model));
            program.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, 1));
            program.Set("uWidth", material.GetNumber("_Outline", defaultValue: 2) * viewport.Height / ReferenceHeight);
            DrawMesh(mesh.OutlineMesh);
        }
    }

    private void DrawGround()
    {
        if (_groundModels.Count == 0) return;
        var program = _shaders.Ground;
        program.Use();
        program.Set("uShadow", new Vector3(_atmosphere.ShadowColor.R, _atmosphere.ShadowColor.G, _atmosphere.ShadowColor.B));
        foreach (var (model, mesh, material, _) in _groundModels)
        {
            program.Set("uGroundPosition", model.Node.Position);
            program.Set("uShadeArea", new Vector3(0, 0, 1 / (Terrain.Active is { Width: > 0 } terrain ? terrain.Width : 1)));
            Rlgl.ActiveTextureSlot(0);
            Rlgl.EnableTexture(material.GetPicture("_MainTex") is { } shadeMap ? gpuCache.Get(shadeMap) : Rlgl.GetTextureIdDefault());
            DrawMesh(mesh);
        }
        Rlgl.DisableTexture();
    }

    /// <summary>Draws transparent surfaces, such as shields, beams and marks on the ground.</summary>
    private void DrawTransparent(in VisibleModel visibleModel)
    {
        var (model, mesh, material, _) = visibleModel;
        BeginBlending(material.Kind == MaterialKind.Additive ? BlendMode.Additive : BlendMode.Alpha);
        var rimStrength = material.GetNumber("_Rim");
        if (rimStrength > 0) Rlgl.EnableBackfaceCulling(); // the back of a closed surface must not glow as well
        var image = mesh.TextureCoordinates == null ? null : material.GetPicture("_MainTex");
        var program = image == null ? _shaders.Transparent : _shaders.Textured;
        program.Use();
        program.Set("uJoints", GetJointMatrices(model));
        program.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, material.Color.A));
        program.Set("uRim", rimStrength);
        program.Set("uPull", material.GetNumber("_Pull"));
        if (image != null)
        {
            const int horizontalWrap = 0x2802, verticalWrap = 0x2803, repeatMode = 0x2901;
            var (texture, offset) = (gpuCache.Get(image), material.GetOffset("_MainTex"));
            // Textures that scroll have to repeat at their edges.
            if (offset.X != 0) Rlgl.TextureParameters(texture, horizontalWrap, repeatMode);
            if (offset.Y != 0) Rlgl.TextureParameters(texture, verticalWrap, repeatMode);
            program.Set("uOffset", offset);
            Rlgl.ActiveTextureSlot(0);
            Rlgl.EnableTexture(texture);
        }
        DrawMesh(mesh);
        if (image != null) Rlgl.DisableTexture();
    }

    private static void BeginBlending(BlendMode mode)
    {
        Rlgl.SetBlendMode(mode);
        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
    }
}
