using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>A section of a prop's wall, with the size of the drift at each end, from 0 to 1.</summary>
internal readonly record struct WallSection(GroundContact Start, GroundContact End, float StartSize, float EndSize);

/// <summary>Builds drifts of sand, snow or ash beside large props, and stains of soot or oil around others.</summary>
internal sealed class DriftBuilder(Ground ground, DebrisSettings settings, GroundColoring getGroundColor)
{
    private const float MinSize = 0.2f; // from 0 to 1; smaller drifts are left out to save triangles
    private const float FullSizeCircumference = 40; // metres from which on props get drifts of full size
    private const float SinkDepth = 0.06f; // metres by which the edges of drifts are sunk into the ground

    /// <summary>The cross-section of a drift: steep from its top to a bend, and gentle down to its toe.</summary>
    private readonly record struct Profile(Vector3 Top, Vector3 Bend, Vector3 Toe);

    /// <summary>Returns the size of the drift at a point of a wall, from 0 to 1. Tiny drifts are left out.</summary>
    public float GetSize(GroundContact contact)
    {
        const float maxWallLean = 1.25f; // walls that slope more gently blend into the ground without a drift
        if (contact.WallLean > maxWallLean) return 0;
        var noise = MapNoise.GetPatches(contact.Position.X, contact.Position.Z, width: 13, seed: 131);
        var isStain = settings.FindStainColor(contact.PropName) != null;
        if (isStain) return 0.35f + 0.25f * noise; // soot and oil lie all around a prop
        return GetSandSize(contact, noise);
    }

    /// <summary>Returns the size of a drift of sand. It gathers in corners and out of the wind.</summary>
    private float GetSandSize(GroundContact contact, float noise)
    {
        const float averageAmount = 0.46f, fullSizeAmount = 0.9f;
        // negative on the windward side
        var shelter = 0.35f * Vector2.Dot(contact.OutwardDirection, settings.WindDirection);
        var cornerBonus = contact.IsInCorner ? 0.5f : 0;
        var amount = averageAmount + shelter + 0.7f * noise + cornerBonus;
        var maxSize = Math.Clamp(contact.Circumference / FullSizeCircumference, 0.5f, 1);
        var size = maxSize * Noise.SmoothStep(0, fullSizeAmount, amount);
        return size < MinSize ? 0 : size;
    }

    /// <summary>Returns the height of a drift at the wall. A drift of size 0 is slightly below the ground.</summary>
    public float GetHeight(float size) => 0.9f * settings.DriftHeightFactor * size - SinkDepth;

    /// <summary>Adds the drift along a section of a wall, or nothing if its size is 0 at both ends.</summary>
    public void AddDrift(MeshBuilder mesh, WallSection wall)
    {
        if (wall.StartSize + wall.EndSize <= 0) return;
        var firstVertex = mesh.Vertices.Count;
        var (start, end) = (GetProfile(wall.Start, wall.StartSize), GetProfile(wall.End, wall.EndSize));
        AddQuad(start.Top, start.Bend, end.Bend, end.Top);
        AddQuad(start.Bend, start.Toe, end.Toe, end.Bend);
        var stain = settings.FindStainColor(wall.Start.PropName);
        foreach (ref var vertex in CollectionsMarshal.AsSpan(mesh.Vertices)[firstVertex..]) BlendWithGround(ref vertex, stain);

        // turns quads over that would face down
        void AddQuad(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            var facesDown = Vector3.Cross(c - a, b - a).Y < 0;
            if (facesDown) (b, d) = (d, b);
            mesh.AddQuad(a, b, c, d);
        }
    }

    private Profile GetProfile(GroundContact contact, float size)
    {
        const float minWidth = 0.6f, maxWidth = 3.2f;
        const float bendDistance = 0.6f, maxBendHeight = 0.38f;
        const float depthInWall = 0.14f;
        var height = GetHeight(size);
        var width = float.Lerp(minWidth, maxWidth, size);
        var heightWithoutBend = float.Lerp(height, -SinkDepth, bendDistance / width); // of a straight slope
        return new(
            Top: GetPoint(-depthInWall - contact.WallLean * MathF.Max(height, 0), height),
            Bend: GetPoint(bendDistance, MathF.Min(heightWithoutBend, maxBendHeight)),
            Toe: GetPoint(width, -SinkDepth));

        Vector3 GetPoint(float distance, float heightAboveGround)
        {
            var position = contact.Position + contact.OutwardDirection * distance;
            // The ground under a prop can be much higher or lower, so points inside the prop use the height at its wall.
            var groundPosition = distance < 0 ? contact.Position : position;
            return new(position.X, ground.GetHeight(groundPosition.X, groundPosition.Z) + heightAboveGround, position.Z);
        }
    }

    /// <summary>Gives the edge of a drift the colour and light of the ground, so that the edge is invisible.</summary>
    private void BlendWithGround(ref Vertex vertex, Color? stain)
    {
        const float fullColorHeight = 0.5f, maxFraction = 0.55f, maxStainFraction = 0.65f;
        var (x, z) = (vertex.Position.X, vertex.Position.Z);
        var groundNormal = ground.GetNormal(x, z);
        // This is negative at the buried edge of the drift, so that interpolation gives 0 exactly at ground level.
        var relativeHeight = Math.Clamp((vertex.Position.Y - ground.GetHeight(x, z)) / fullColorHeight, -1, 1);
        var fraction = stain == null ? maxFraction * relativeHeight : MathF.Min(relativeHeight, maxStainFraction);
        vertex.Color = getGroundColor(ground.GetPoint(x, z), groundNormal).Mix(stain ?? settings.DriftColor, fraction);
        vertex.Normal = Vector3.Normalize(Vector3.Lerp(groundNormal, vertex.Normal, 0.8f * relativeHeight));
    }
}
