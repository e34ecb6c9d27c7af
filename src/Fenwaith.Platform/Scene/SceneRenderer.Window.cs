using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

// Makes objects see-through where they hide something that the camera has to show, see Camera.Unveiled.
internal sealed partial class SceneRenderer
{
    private readonly List<Seen> _glass = [];
    private readonly Vector4[] _windows = new Vector4[2];

    /// <summary>Metres from the camera within which an object may hide something.</summary>
    private float _glassEnds;

    private void OpenWindows(Camera camera)
    {
        _glass.Clear();
        _glassEnds = 0;
        if (camera.FlatHeight > 0) return;
        var open = new Vector2(Place(camera.Unveiled, camera, out _windows[0]), Place(camera.UnveiledAim, camera, out _windows[1]));
        if (open == default) return;
        ReadOnlySpan<ShaderProgram> programs = [_shaders.StillOpened, _shaders.StillGlass, _shaders.JointedOpened, _shaders.JointedGlass];
        foreach (var program in programs)
        {
            program.Use();
            program.Set("uWindows", _windows);
            program.Set("uOpen", open);
        }
    }

    /// <returns>How see-through objects are there, 0 to 1.</returns>
    private float Place(in Unveiling unveiled, Camera camera, out Vector4 window)
    {
        window = new(0, 0, 1, 0);
        var middle = Vector4.Transform(new Vector4(unveiled.Middle, 1), _view.Matrix);
        if (unveiled.Openness <= 0 || middle.W <= 0) return 0;
        var (across, up) = ((middle.X / middle.W + 1) / 2, (middle.Y / middle.W + 1) / 2);
        var radius = unveiled.Radius / MathF.Tan(camera.FieldOfView * MathF.PI / 360) * _frame.W / 2;
        window = new(_frame.X + across * _frame.Z, _frame.Y + up * _frame.W, radius, middle.W);
        _glassEnds = Math.Max(_glassEnds, Vector3.Distance(unveiled.Middle, _view.Eye));
        return unveiled.Openness;
    }

    /// <summary>Whether a part of a model may hide something that has to be visible.</summary>
    private bool StandsBeforeWindow(in Seen seen) => seen.Model.TurnsToGlass && seen.Distance < _glassEnds;

    private void DrawGlass()
    {
        if (_glass.Count == 0) return;
        BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var seen in _glass) Draw(seen, _shaders.StillGlass, _shaders.JointedGlass);
    }

    /// <summary>Draws models that are see-through as a whole. Their depth is drawn first, so that only their front is visible.</summary>
    private void DrawClear()
    {
        if (_clear.Count == 0) return;
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Rlgl.ColorMask(false, false, false, false);
        foreach (var seen in _clear) Draw(seen, _shaders.Still, _shaders.Jointed);
        Rlgl.ColorMask(true, true, true, true);
        BeginBlending(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        foreach (var seen in _clear)
        {
            _shaders.Jointed.Use();
            _shaders.Jointed.Set("uOpacity", seen.Model.Opacity);
            Draw(seen, _shaders.Still, _shaders.Jointed);
        }
        _shaders.Jointed.Set("uOpacity", 0);
    }
}
