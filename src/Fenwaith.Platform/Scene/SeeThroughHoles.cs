namespace Fenwaith.Platform;

/// <summary>Makes objects see-through in round holes, where they would hide the player's vehicle or target.</summary>
internal sealed class SeeThroughHoles(Shaders shaders)
{
    /// <summary>For each hole: its centre in the window, its radius in pixels, and the depth of what it keeps visible.</summary>
    private readonly Vector4[] _holes = new Vector4[2];
    private float _maxDistance; // distance in metres from the camera up to which an object may need a see-through hole

    /// <summary>Whether a model is near enough to the camera to need a see-through hole, and may have one.</summary>
    public bool MayAffect(in VisibleModel visibleModel) =>
        visibleModel.Model.BecomesSeeThrough && visibleModel.Distance < _maxDistance;

    public void Update(Camera camera, in View view)
    {
        _maxDistance = 0;
        if (view.IsOrthographic) return;
        var holeStrengths = new Vector2(
            CalculateHole(camera.TargetSeeThrough, view, out _holes[0]), CalculateHole(camera.AimSeeThrough, view, out _holes[1]));
        if (holeStrengths == default) return;
        ReadOnlySpan<ShaderProgram> programs =
            [shaders.StaticWithHoles, shaders.StaticInsideHoles, shaders.MovableWithHoles, shaders.MovableInsideHoles];
        foreach (var program in programs)
        {
            program.Use();
            program.Set("uHoles", _holes);
            program.Set("uHoleStrengths", holeStrengths);
        }
    }

    /// <returns>How see-through objects are inside the hole, from 0 to 1.</returns>
    private float CalculateHole(in SeeThroughArea area, in View view, out Vector4 hole)
    {
        hole = new(0, 0, 1, 0);
        var centre = Vector4.Transform(new Vector4(area.Centre, 1), view.Matrix);
        if (area.Transparency <= 0 || centre.W <= 0) return 0;
        var (relativeX, relativeY) = ((centre.X / centre.W + 1) / 2, (centre.Y / centre.W + 1) / 2);
        var pixels = view.PixelArea;
        var radius = area.Radius / view.HalfHeightPerMetre * pixels.Height / 2;
        hole = new(pixels.Left + relativeX * pixels.Width, pixels.Bottom + relativeY * pixels.Height, radius, centre.W);
        _maxDistance = Math.Max(_maxDistance, Vector3.Distance(area.Centre, view.Eye));
        return area.Transparency;
    }
}
