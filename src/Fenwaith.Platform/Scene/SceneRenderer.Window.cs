using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

// Things that stand before what the camera shall keep in sight turn to glass there.
internal sealed partial class SceneRenderer
{
    private readonly List<Seen> _glass = [];
    private Unveiling _unveiled;

    private void OpenWindow(Camera camera)
    {
        _glass.Clear();
        _unveiled = camera.FlatHeight > 0 ? default : camera.Unveiled;
        if (_unveiled.Openness <= 0) return;
        var middle = Vector4.Transform(new Vector4(_unveiled.Middle, 1), _view.Matrix);
        if (middle.W <= _unveiled.Radius * 0.5f)
        {
            _unveiled = default;
            return;
        }
        var distance = Vector3.Distance(_unveiled.Middle, _view.Eye);
        var before = Vector3.Lerp(_unveiled.Middle, _view.Eye, _unveiled.Radius * 0.5f / distance);
        var end = Vector4.Transform(new Vector4(before, 1), _view.Matrix);
        var (across, up) = ((middle.X / middle.W + 1) / 2, (middle.Y / middle.W + 1) / 2);
        var place = new Vector2(_frame.X + across * _frame.Z, _frame.Y + up * _frame.W);
        var radius = _unveiled.Radius / (middle.W * MathF.Tan(camera.FieldOfView * MathF.PI / 360)) * _frame.W / 2;
        ReadOnlySpan<ShaderProgram> programs = [_shaders.Opened, _shaders.Glass];
        foreach (var program in programs)
        {
            program.Use();
            program.Set("uWindow", new Vector4(place, radius, (end.Z / end.W + 1) / 2));
            program.Set("uOpen", _unveiled.Openness);
        }
    }

    /// <summary>Whether a part of it may lie between the eye and the ball; it then comes again as glass.</summary>
    private bool StandsBeforeWindow(in Seen seen)
    {
        if (_unveiled.Openness <= 0 || seen.Distance > Vector3.Distance(_unveiled.Middle, _view.Eye)) return false;
        _glass.Add(seen);
        return true;
    }

    private void DrawGlass()
    {
        if (_glass.Count == 0) return;
        BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        _shaders.Glass.Use();
        foreach (var seen in _glass) Submit(seen.Mesh);
    }

    /// <summary>Models that are glass as a whole. Their depth comes first, so that only their near side is seen.</summary>
    private void DrawClear()
    {
        if (_clear.Count == 0) return;
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.ColorMask(false, false, false, false);
        foreach (var seen in _clear) DrawSolid(seen);
        Rlgl.ColorMask(true, true, true, true);
        BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var seen in _clear)
        {
            _shaders.Jointed.Use();
            _shaders.Jointed.Set("uOpacity", seen.Model.Opacity);
            DrawSolid(seen);
        }
        _shaders.Jointed.Set("uOpacity", 0);
    }
}
