using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

// Makes objects see-through where they hide something that the camera has to show; see Camera.TargetSeeThrough.
internal sealed partial class SceneRenderer
{
    private readonly List<VisibleModel> _withHoles = [];
    private readonly Vector4[] _holes = new Vector4[2];

    /// <summary>Distance in metres from the camera within which an object may need a hole.</summary>
    private float _maxHoleDistance;

    private void SetHoles(Camera camera)
    {
        _withHoles.Clear();
        _maxHoleDistance = 0;
        if (camera.OrthoHeight > 0) return;
        var open = new Vector2(
            PlaceHole(camera.TargetSeeThrough, camera, out _holes[0]), PlaceHole(camera.AimSeeThrough, camera, out _holes[1]));
        if (open == default) return;
        ReadOnlySpan<ShaderProgram> programs =
            [_shaders.StaticHoled, _shaders.StaticInHoles, _shaders.SkinnedHoled, _shaders.SkinnedInHoles];
        foreach (var program in programs)
        {
            program.Use();
            program.Set("uHoles", _holes);
            program.Set("uHoleStrengths", open);
        }
    }

    /// <returns>How see-through objects are inside the hole, from 0 to 1.</returns>
    private float PlaceHole(in SeeThroughArea unveiled, Camera camera, out Vector4 window)
    {
        window = new(0, 0, 1, 0);
        var middle = Vector4.Transform(new Vector4(unveiled.Middle, 1), _view.Matrix);
        if (unveiled.Openness <= 0 || middle.W <= 0) return 0;
        var (across, up) = ((middle.X / middle.W + 1) / 2, (middle.Y / middle.W + 1) / 2);
        var radius = unveiled.Radius / MathF.Tan(camera.FieldOfView * MathF.PI / 360) * _viewRect.W / 2;
        window = new(_viewRect.X + across * _viewRect.Z, _viewRect.Y + up * _viewRect.W, radius, middle.W);
        _maxHoleDistance = Math.Max(_maxHoleDistance, Vector3.Distance(unveiled.Middle, _view.Eye));
        return unveiled.Openness;
    }

    /// <summary>Whether a model may hide something that has to stay visible.</summary>
    private bool MayNeedHole(in VisibleModel seen) =>
        seen.Model.BecomesSeeThrough && seen.Distance < _maxHoleDistance;

    private void DrawInHoles()
    {
        if (_withHoles.Count == 0) return;
        BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var seen in _withHoles) Draw(seen, _shaders.StaticInHoles, _shaders.SkinnedInHoles);
    }

    /// <summary>Draws models that are see-through as a whole. Their depth is drawn first, so that only their front is visible.</summary>
    private void DrawSeeThrough()
    {
        if (_seeThrough.Count == 0) return;
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.ColorMask(false, false, false, false);
        foreach (var seen in _seeThrough) Draw(seen, _shaders.Static, _shaders.Skinned);
        Rlgl.ColorMask(true, true, true, true);
        BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var seen in _seeThrough)
        {
            _shaders.Skinned.Use();
            _shaders.Skinned.Set("uOpacity", seen.Model.Opacity);
            Draw(seen, _shaders.Static, _shaders.Skinned);
        }
        _shaders.Skinned.Set("uOpacity", 0);
    }
}
