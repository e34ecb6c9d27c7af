using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

// Makes objects see-through where they hide something that the camera has to show; see Camera.TargetSeeThrough.
internal sealed partial class SceneRenderer
{
    private readonly List<VisibleModel> _modelsWithHoles = [];
    private readonly Vector4[] _holes = new Vector4[2];

    /// <summary>Distance in metres from the camera up to which an object may need a see-through hole.</summary>
    private float _maxHoleDistance;

    private void SetHoles(Camera camera)
    {
        _modelsWithHoles.Clear();
        _maxHoleDistance = 0;
        if (camera.OrthoHeight > 0) return;
        var holeStrengths = new Vector2(
            CalculateHole(camera.TargetSeeThrough, camera, out _holes[0]), CalculateHole(camera.AimSeeThrough, camera, out _holes[1]));
        if (holeStrengths == default) return;
        ReadOnlySpan<ShaderProgram> programs =
            [_shaders.StaticWithHoles, _shaders.StaticInsideHoles, _shaders.SkinnedWithHoles, _shaders.SkinnedInsideHoles];
        foreach (var program in programs)
        {
            program.Use();
            program.Set("uHoles", _holes);
            program.Set("uHoleStrengths", holeStrengths);
        }
    }

    /// <returns>How see-through objects are inside the hole, from 0 to 1.</returns>
    private float CalculateHole(in SeeThroughArea area, Camera camera, out Vector4 hole)
    {
        hole = new(0, 0, 1, 0);
        var centre = Vector4.Transform(new Vector4(area.Centre, 1), _view.Matrix);
        if (area.Transparency <= 0 || centre.W <= 0) return 0;
        var (relativeX, relativeY) = ((centre.X / centre.W + 1) / 2, (centre.Y / centre.W + 1) / 2);
        var radius = area.Radius / MathF.Tan(camera.FieldOfView * MathF.PI / 360) * _viewRect.W / 2;
        hole = new(_viewRect.X + relativeX * _viewRect.Z, _viewRect.Y + relativeY * _viewRect.W, radius, centre.W);
        _maxHoleDistance = Math.Max(_maxHoleDistance, Vector3.Distance(area.Centre, _view.Eye));
        return area.Transparency;
    }

    /// <summary>Whether a model is near enough to the camera to need a see-through hole, and may have one.</summary>
    private bool MayNeedHole(in VisibleModel visibleModel) =>
        visibleModel.Model.BecomesSeeThrough && visibleModel.Distance < _maxHoleDistance;

    private void DrawInHoles()
    {
        if (_modelsWithHoles.Count == 0) return;
        BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var visibleModel in _modelsWithHoles) Draw(visibleModel, _shaders.StaticInsideHoles, _shaders.SkinnedInsideHoles);
    }

    /// <summary>Draws models that are see-through as a whole. Their depth is drawn first, so that only their front is visible.</summary>
    private void DrawSeeThrough()
    {
        if (_seeThroughModels.Count == 0) return;
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.ColorMask(false, false, false, false);
        foreach (var visibleModel in _seeThroughModels) Draw(visibleModel, _shaders.StaticNear, _shaders.Skinned);
        Rlgl.ColorMask(true, true, true, true);
        BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var visibleModel in _seeThroughModels)
        {
            _shaders.Skinned.Use();
            _shaders.Skinned.Set("uOpacity", visibleModel.Model.Opacity);
            Draw(visibleModel, _shaders.StaticNear, _shaders.Skinned);
        }
        _shaders.Skinned.Set("uOpacity", 0);
    }
}
