using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

internal sealed partial class SceneRenderer
{
    private const float ShadowDrawDistance = 140;

    /// <summary>The number of sides that soft spots of light or shadow are drawn with.</summary>
    private int SpotSideCount => _lodFactor > 1 ? 8 : 16;

    /// <summary>
    /// Draws the shadows of moving objects. The alpha channel stores how much darker a shadow can make each pixel of the ground. The first
    /// shadow uses this up, so that overlapping shadows never darken a pixel twice.
    /// </summary>
    private void DrawShadows(Stage stage)
    {
        const int zeroFactor = 0, destinationFactor = 0x0304, inverseDestinationFactor = 0x0305, addEquation = 0x8006;
        foreach (var model in stage.Models)
            if (HasVisibleShadow(model)) AddShadow(model);
        if (!_blendedTriangles.IsEmpty)
        {
            Rlgl.SetBlendFactorsSeparate(destinationFactor, inverseDestinationFactor, zeroFactor, zeroFactor, addEquation, addEquation);
            DrawBlended(BlendMode.CustomSeparate, cameraOffset: 0.25f);
        }
        foreach (var blobShadow in stage.BlobShadows)
            if (IsLayerVisible(blobShadow) && Vector3.Distance(blobShadow.Node.Position, _view.Eye) < ShadowDrawDistance)
                DrawBlobShadow(blobShadow);
        DrawBlended(BlendMode.Alpha, cameraOffset: 0.25f);
    }

    private bool HasVisibleShadow(Model model)
    {
        if (!model.CastsShadow || model.Mesh == null || !IsLayerVisible(model)) return false;
        return Vector3.Distance(model.Node.Position, _view.Eye) * _lodFactor < ShadowDrawDistance;
    }

    /// <summary>Adds the shadow of a model, by projecting the outline of each joint onto the ground along the sunlight.</summary>
    private void AddShadow(Model model)
    {
        var toSun = Vector3.Normalize(_atmosphere.SunDirection);
        var shadowOffset = new Vector2(toSun.X, toSun.Z) / MathF.Max(toSun.Y, 0.25f);
        var groundHeight = GetGroundHeight(model.Node.Position);
        var color = BlendedTriangles.PackColor(_atmosphere.ShadowColor, 1);
        var joints = GetJointMatrices(model);
        var jointOutlines = gpuCache.Get(model.Mesh!).ShadowOutlines;
        Span<Vector2> projectedPoints = stackalloc Vector2[26], shadowOutline = stackalloc Vector2[53];
        for (var joint = 0; joint < Math.Min(jointOutlines.Length, joints.Length); joint++)
        {
            var jointOutline = jointOutlines[joint];
            for (var i = 0; i < jointOutline.Length; i++)
            {
                var point = Vector3.Transform(jointOutline[i], joints[joint]);
                projectedPoints[i] = new Vector2(point.X, point.Z) - shadowOffset * MathF.Max(point.Y - groundHeight, 0);
            }
            var count = Geometry2D.FindConvexHull(projectedPoints[..jointOutline.Length], shadowOutline);
            for (var i = 1; i + 1 < count; i++)
            {
                _blendedTriangles.Add(
                    ProjectToGround(shadowOutline[0], groundHeight), color,
                    ProjectToGround(shadowOutline[i], groundHeight), color,
                    ProjectToGround(shadowOutline[i + 1], groundHeight), color);
            }
        }
    }

    private static Vector3 ProjectToGround(Vector2 point, float groundHeight)
    {
        if (Terrain.Active is { Field: { } field }) groundHeight = field.HeightAt(point.X, point.Y);
        return new(point.X, groundHeight + 0.02f, point.Y);
    }

    /// <summary>
    /// Returns the height of the ground below a point. Without terrain, the first object below the point counts as a level floor.
    /// </summary>
    private static float GetGroundHeight(Vector3 point)
    {
        if (Terrain.Active is { Field: { } field }) return field.HeightAt(point.X, point.Z);
        return Rays.Raycast(point + Vector3.UnitY * 0.5f, -Vector3.UnitY, 60, 1, out var hit) ? hit.Point.Y : 0;
    }

    /// <summary>Draws the soft shadow below an object, which fades as the object rises.</summary>
    private void DrawBlobShadow(BlobShadow blobShadow)
    {
        const float maxHeight = 12;
        var (position, halfSize) = (blobShadow.Node.Position, new Vector3(blobShadow.Radius));
        if (!_view.IsBoxVisible(position - halfSize - new Vector3(0, maxHeight, 0), position + halfSize)) return;
        var groundHeight = GetGroundHeight(position);
        var opacity = 0.42f * Math.Clamp(1 - (position.Y - groundHeight) / maxHeight, 0, 1);
        if (opacity > 0.02f)
            AddGroundSpot(position, groundHeight, blobShadow.Radius, _atmosphere.ShadowColor, opacity, halfwayFactor: 0.6f);
    }

    /// <summary>Adds a soft spot that follows the slopes of the ground, so that the ground doesn't hide any part of it.</summary>
    private void AddGroundSpot(Vector3 centre, float groundHeight, float radius, Color color, float opacity, float halfwayFactor)
    {
        var previousCount = _blendedTriangles.VertexCount;
        _blendedTriangles.AddSpot(centre, Vector3.UnitX * radius, Vector3.UnitZ * radius, color, opacity, SpotSideCount, halfwayFactor);
        foreach (ref var vertex in _blendedTriangles.GetVerticesFrom(previousCount))
            vertex.Position = ProjectToGround(new(vertex.Position.X, vertex.Position.Z), groundHeight);
    }

    private void DrawBlended(BlendMode mode, float cameraOffset)
    {
        if (_blendedTriangles.IsEmpty) return;
        BeginBlending(mode);
        _shaders.Blend.Use();
        // Draw everything slightly closer to the camera, so that the ground doesn't hide it.
        _shaders.Blend.Set("uPull", cameraOffset);
        _blendedTriangles.Draw();
        DrawCalls++;
    }
}
