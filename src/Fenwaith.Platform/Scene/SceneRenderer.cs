using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>
/// Draws what a camera sees in a single pass, in this order: solid objects from near to far, ground, sky, shadows, marks on the ground,
/// dust, light.
/// </summary>
internal sealed partial class SceneRenderer(GpuCache memory, bool hasCard)
{
    private readonly record struct VisibleModel(Model Model, Mesh Mesh, Material Material, float Distance);

    private static readonly Comparison<VisibleModel> _nearFirst = static (a, b) => a.Distance.CompareTo(b.Distance);
    private static readonly Comparison<VisibleModel> _farFirst = static (a, b) => b.Distance.CompareTo(a.Distance);

    /// <summary>Height of the screen to which pixel widths in materials refer.</summary>
    private const float UsualHeight = 900;

    private const float LowQualityLodFactor = 5;

    /// <summary>
    /// Number of triangles after which the driver is told to start drawing if there is no graphics card. Otherwise it would do nothing
    /// until the frame is complete.
    /// </summary>
    private const int TrianglesAtOnce = 4000;

    private readonly Shaders _shaders = new();
    private readonly BlendedTriangles _blended = new();
    private readonly List<VisibleModel> _solid = [], _outlines = [], _ground = [];
    private readonly List<VisibleModel> _transparent = [], _seeThrough = [];
    private readonly Matrix4x4[] _joints = new Matrix4x4[Shaders.MaxJoints];
    private View _view;
    private Atmosphere _atmosphere = new();
    private int _mask;

    /// <summary>Factor for distances when choosing simpler versions of models. It is above 1 with low graphics quality.</summary>
    private float _lodFactor;

    private float _glowFadeDistance;

    /// <summary>How quickly dust fades as its radius grows relative to its distance.</summary>
    private float _dustFade;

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
        _dustFade = LargeSpotsFade / MathF.Tan(camera.FieldOfView * MathF.PI / 360);
        CollectVisible(stage);
        _shaders.Begin(_view, _atmosphere);
        SetHoles(camera);

        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableColorBlend();
        foreach (var seen in _solid) DrawSolid(seen);
        DrawSolidParticles(stage.Emitters);
        DrawOutlines(viewport);
        DrawGround();
        if (camera.OrthoHeight <= 0 && (_mask & 1) != 0) DrawSky();
        DrawShadows(stage);
        DrawInHoles();
        foreach (var seen in _transparent) DrawTransparent(seen);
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
    /// Selects the camera's part of the window and clears its depth, so that the camera draws over everything before it. Returns false if
    /// that part is empty.
    /// </summary>
    private bool BeginView(Camera camera, Viewport viewport)
    {
        var (x, y, width, height) = camera.View;
        var left = viewport.X + (int)(x * viewport.Width);
        var low = viewport.WindowHeight - viewport.Y - viewport.Height + (int)(y * viewport.Height);
        var (across, up) = ((int)(width * viewport.Width + 0.5f), (int)(height * viewport.Height + 0.5f));
        if (across <= 0 || up <= 0) return false;
        Rlgl.DrawRenderBatchActive();
        Rlgl.Viewport(left, low, across, up);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(left, low, across, up);
        Rlgl.ColorMask(false, false, false, false);
        Rlgl.EnableDepthMask();
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
        _view = new View(camera);
        _atmosphere = Atmosphere.Current;
        _mask = camera.Mask;
        _viewRect = new(left, low, across, up);
        return true;
    }

    /// <summary>Whether the camera draws the layer of a component.</summary>
    private bool IsShown(Component thing) => (_mask >> thing.Node.Layer & 1) != 0;

    /// <summary>Finds the models that the camera sees, and sorts them by the way they are drawn.</summary>
    private void CollectVisible(Stage stage)
    {
        _solid.Clear();
        _outlines.Clear();
        _ground.Clear();
        _transparent.Clear();
        _seeThrough.Clear();
        foreach (var model in stage.Models)
        {
            if (model.Mesh == null || !IsShown(model)) continue;
            var (low, high) = BoxOf(model);
            var distance = Vector3.Distance(Vector3.Clamp(_view.Eye, low, high), _view.Eye);
            if (distance > model.DrawDistance || !_view.IsBoxVisible(low, high)) continue;
            var mesh = model.Mesh;
            // Simplify the ground less than other models, or roads would look blurred.
            var farness = model.Materials is [{ Kind: MaterialKind.Ground }, ..] ? MathF.Sqrt(_lodFactor) : _lodFactor;
            for (var i = 0; i < model.Lods.Count && distance * farness > model.Lods[i].Beyond; i++) mesh = model.Lods[i].Mesh;
            if (model.Materials.Count == 0) _solid.Add(new(model, mesh, DefaultMaterial, distance));
            foreach (var material in model.Materials)
                ListOf(material.Kind, model.Opacity < 1)?.Add(new(model, mesh, material, distance));
        }
        _solid.Sort(_nearFirst); // nearest first, so that hidden pixels aren't drawn
        _ground.Sort(_nearFirst);
        _transparent.Sort(_farFirst);
    }

    private List<VisibleModel>? ListOf(MaterialKind kind, bool isClear) => kind switch
    {
        MaterialKind.Solid => isClear ? _seeThrough : _solid,
        MaterialKind.Ground => _ground,
        MaterialKind.Outline => isClear ? null : _outlines, // a see-through model would show all the lines behind its surface
        _ => _transparent,
    };

    private static readonly Material DefaultMaterial = new(MaterialKind.Solid, Color.White);

    /// <summary>
    /// Returns the bounding box of a model in the world. For a model with joints, this is an estimate with room for their movements.
    /// </summary>
    private static (Vector3, Vector3) BoxOf(Model model)
    {
        var (low, high) = model.Mesh!.BoundingBox;
        if (model.Joints == null)
        {
            var matrix = model.Node.Matrix;
            if (matrix.IsIdentity) return (low, high);
            var (centre, half) = (Vector3.Transform((low + high) / 2, matrix), (high - low) / 2);
            var reach = Vector3.Abs(new Vector3(matrix.M11, matrix.M12, matrix.M13)) * half.X
                + Vector3.Abs(new Vector3(matrix.M21, matrix.M22, matrix.M23)) * half.Y
                + Vector3.Abs(new Vector3(matrix.M31, matrix.M32, matrix.M33)) * half.Z;
            return (centre - reach, centre + reach);
        }
        var size = new Vector3(Vector3.Max(Vector3.Abs(low), Vector3.Abs(high)).Length() * 1.5f * model.Node.WorldScale.Y);
        return (model.Node.Position - size, model.Node.Position + size);
    }

    private void DrawSolid(in VisibleModel seen)
    {
        if (!MayNeedHole(seen))
        {
            var showsGrain = _atmosphere.HasGrain && seen.Distance < Shaders.GrainReach;
            Draw(seen, showsGrain ? _shaders.Static : _shaders.StaticFar, _shaders.Skinned);
            return;
        }
        _withHoles.Add(seen);
        Draw(seen, _shaders.StaticHoled, _shaders.SkinnedHoled);
    }

    /// <param name="still">Shader for static solid models whose vertices are in world coordinates.</param>
    /// <param name="jointed">Shader for all other models.</param>
    private void Draw(in VisibleModel seen, ShaderProgram still, ShaderProgram jointed)
    {
        var (model, mesh, material, _) = seen;
        var haze = material.GetNumber("_Haze", absent: 1);
        var isStill = model is { Joints: null, Opacity: >= 1 } && model.Node.Matrix.IsIdentity && !material.Has("_Burnt");
        var program = isStill ? still : jointed;
        program.Use();
        if (!isStill)
        {
            program.Set("uJoints", FindJoints(model));
            program.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, 1));
            program.Set("uBurnt", material.GetNumber("_Burnt"));
            program.Set("uRim", _atmosphere.RimLight);
        }
        if (haze != 1) program.Set("uFog", haze / _atmosphere.FogReach);
        Submit(mesh);
        if (haze != 1) program.Set("uFog", 1 / _atmosphere.FogReach);
    }

    private ReadOnlySpan<Matrix4x4> FindJoints(Model model)
    {
        if (model.Joints is not { Count: > 0 } joints)
        {
            _joints[0] = model.Node.Matrix;
            return _joints.AsSpan(0, 1);
        }
        var count = Math.Min(joints.Count, Shaders.MaxJoints);
        for (var i = 0; i < count; i++) _joints[i] = joints[i].Matrix;
        return _joints.AsSpan(0, count);
    }

    private void Submit(Mesh mesh, float share = 1)
    {
        var onCard = memory.Get(mesh);
        onCard.Draw(share);
        var begun = DrawnTriangles / TrianglesAtOnce;
        DrawnTriangles += (int)(onCard.Triangles * share);
        DrawCalls++;
        if (!hasCard && DrawnTriangles / TrianglesAtOnce > begun) OpenGl.Flush();
    }

    private void DrawOutlines(Viewport viewport)
    {
        if (_outlines.Count == 0) return;
        var program = _shaders.Outlined;
        program.Use();
        program.Set("uPixelSize", new Vector2(2f / viewport.Width, 2f / viewport.Height));
        foreach (var (model, mesh, material, _) in _outlines)
        {
            program.Set("uJoints", FindJoints(model));
            program.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, 1));
            program.Set("uWidth", material.GetNumber("_Outline", absent: 2) * viewport.Height / UsualHeight);
            Submit(mesh.OutlineMesh);
        }
    }

    private void DrawGround()
    {
        if (_ground.Count == 0) return;
        var program = _shaders.Ground;
        program.Use();
        program.Set("uShadow", new Vector3(_atmosphere.Shadow.R, _atmosphere.Shadow.G, _atmosphere.Shadow.B));
        foreach (var (model, mesh, material, _) in _ground)
        {
            program.Set("uGroundPosition", model.Node.Position);
            program.Set("uShadeArea", new Vector3(0, 0, 1 / (Terrain.Active is { Width: > 0 } terrain ? terrain.Width : 1)));
            Rlgl.ActiveTextureSlot(0);
            Rlgl.EnableTexture(material.GetPicture("_MainTex") is { } shade ? memory.Get(shade) : Rlgl.GetTextureIdDefault());
            Submit(mesh);
        }
        Rlgl.DisableTexture();
    }

    /// <summary>Draws transparent surfaces, such as shields, beams and marks on the ground.</summary>
    private void DrawTransparent(in VisibleModel seen)
    {
        var (model, mesh, material, _) = seen;
        BeginBlending(material.Kind == MaterialKind.Additive ? BlendMode.Additive : BlendMode.Alpha);
        var rim = material.GetNumber("_Rim");
        if (rim > 0) Rlgl.EnableBackfaceCulling(); // only the front of a closed surface glows
        var picture = mesh.TextureCoordinates == null ? null : material.GetPicture("_MainTex");
        var program = picture == null ? _shaders.Transparent : _shaders.Textured;
        program.Use();
        program.Set("uJoints", FindJoints(model));
        program.Set("uTint", new Vector4(material.Color.R, material.Color.G, material.Color.B, material.Color.A));
        program.Set("uRim", rim);
        program.Set("uPull", material.GetNumber("_Pull"));
        if (picture != null)
        {
            const int wrapAcross = 0x2802, wrapDown = 0x2803, repeat = 0x2901;
            var (texture, offset) = (memory.Get(picture), material.GetOffset("_MainTex"));
            // A texture that moves has to repeat at its edge.
            if (offset.X != 0) Rlgl.TextureParameters(texture, wrapAcross, repeat);
            if (offset.Y != 0) Rlgl.TextureParameters(texture, wrapDown, repeat);
            program.Set("uOffset", offset);
            Rlgl.ActiveTextureSlot(0);
            Rlgl.EnableTexture(texture);
        }
        Submit(mesh);
        if (picture != null) Rlgl.DisableTexture();
    }

    private static void BeginBlending(BlendMode mode)
    {
        Rlgl.SetBlendMode(mode);
        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
    }
}
