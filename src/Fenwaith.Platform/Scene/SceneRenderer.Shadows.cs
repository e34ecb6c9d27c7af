using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

internal sealed partial class SceneRenderer
{
    private const float ShadowDrawDistance = 140;

    /// <summary>The number of sides that soft spots of light or shadow are drawn with.</summary>
    private int SpotSides => _lodFactor > 1 ? 8 : 16;

    /// <summary>
    /// Draws the shadows of moving objects. The ground has stored in the alpha channel how much darker each pixel gets without sun. The
    /// first shadow on a pixel uses this up. So overlapping shadows, including those of static objects, never darken a pixel twice.
    /// </summary>
    private void DrawShadows(Stage stage)
    {
        const int zero = 0, destination = 0x0304, oneMinusDestination = 0x0305, add = 0x8006;
        foreach (var model in stage.Models)
            if (HasVisibleShadow(model)) AddShadow(model);
        if (!_blended.IsEmpty)
        {
            Rlgl.SetBlendFactorsSeparate(destination, oneMinusDestination, zero, zero, add, add);
            DrawBlended(BlendMode.CustomSeparate, pull: 0.25f);
        }
        foreach (var shade in stage.BlobShadows)
            if (IsShown(shade) && Vector3.Distance(shade.Node.Position, _view.Eye) < ShadowDrawDistance)
                DrawBlobShadow(shade);
        DrawBlended(BlendMode.Alpha, pull: 0.25f);
    }

    private bool HasVisibleShadow(Model model)
    {
        if (!model.CastsShadow || model.Mesh == null || !IsShown(model)) return false;
        return Vector3.Distance(model.Node.Position, _view.Eye) * _lodFactor < ShadowDrawDistance;
    }

    /// <summary>Adds the shadow of a model, by projecting the outline of each joint onto the ground along the sunlight.</summary>
    private void AddShadow(Model model)
    {
        var toSun = Vector3.Normalize(_atmosphere.ToSun);
        var slide = new Vector2(toSun.X, toSun.Z) / MathF.Max(toSun.Y, 0.25f);
        var floor = GroundHeightBelow(model.Node.Position);
        var color = BlendedTriangles.Pack(_atmosphere.Shadow, 1);
        var joints = FindJoints(model);
        var rims = memory.Get(model.Mesh!).ShadowOutlines;
        Span<Vector2> thrown = stackalloc Vector2[26], outline = stackalloc Vector2[53];
        for (var joint = 0; joint < Math.Min(rims.Length, joints.Length); joint++)
        {
            var rim = rims[joint];
            for (var i = 0; i < rim.Length; i++)
            {
                var point = Vector3.Transform(rim[i], joints[joint]);
                thrown[i] = new Vector2(point.X, point.Z) - slide * MathF.Max(point.Y - floor, 0);
            }
            var count = Geometry2D.ConvexHull(thrown[..rim.Length], outline);
            for (var i = 1; i + 1 < count; i++)
            {
                _blended.Add(
                    ProjectToGround(outline[0], floor), color,
                    ProjectToGround(outline[i], floor), color,
                    ProjectToGround(outline[i + 1], floor), color);
            }
        }
    }

    private static Vector3 ProjectToGround(Vector2 point, float floor)
    {
        if (Terrain.Active is { Field: { } field }) floor = field.HeightAt(point.X, point.Y);
        return new(point.X, floor + 0.02f, point.Y);
    }

    /// <summary>
    /// Returns the height of the ground below a point. Without terrain, the first object below the point counts as a level floor.
    /// </summary>
    private static float GroundHeightBelow(Vector3 point)
    {
        if (Terrain.Active is { Field: { } field }) return field.HeightAt(point.X, point.Z);
        return Rays.Raycast(point + Vector3.UnitY * 0.5f, -Vector3.UnitY, 60, 1, out var hit) ? hit.Point.Y : 0;
    }

    /// <summary>Draws the soft shadow below an object, which fades as the object rises.</summary>
    private void DrawBlobShadow(BlobShadow shade)
    {
        const float highest = 12;
        var (at, reach) = (shade.Node.Position, new Vector3(shade.Radius));
        if (!_view.IsBoxVisible(at - reach - new Vector3(0, highest, 0), at + reach)) return;
        var floor = GroundHeightBelow(at);
        var strength = 0.42f * Math.Clamp(1 - (at.Y - floor) / highest, 0, 1);
        if (strength > 0.02f) AddGroundSpot(at, floor, shade.Radius, _atmosphere.Shadow, strength, body: 0.6f);
    }

    /// <summary>Adds a soft spot that follows the slopes of the ground, so that the ground doesn't hide any part of it.</summary>
    private void AddGroundSpot(Vector3 centre, float floor, float radius, Color color, float strength, float body)
    {
        var before = _blended.Count;
        _blended.AddSpot(centre, Vector3.UnitX * radius, Vector3.UnitZ * radius, color, strength, SpotSides, body);
        foreach (ref var point in _blended.GetVerticesFrom(before))
            point.Position = ProjectToGround(new(point.Position.X, point.Position.Z), floor);
    }

    private void DrawBlended(BlendMode mode, float pull)
    {
        if (_blended.IsEmpty) return;
        BeginBlending(mode);
        _shaders.Blend.Use();
        // Moves everything towards the camera by this many metres, so that the ground doesn't hide it.
        _shaders.Blend.Set("uPull", pull);
        _blended.Draw();
        DrawCalls++;
    }
}
