using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// A square piece of ground whose triangles can be simplified. Points are removed one by one, always the one that changes the shape least,
/// so cliffs and the edges of roads remain, while level land is reduced to a few large triangles. Points on the border always remain, so
/// that neighbouring pieces fit together at any level of detail.
/// </summary>
/// <param name="pointsPerSide">Number of points along each side.</param>
/// <param name="points">The points, row by row.</param>
/// <param name="normals">Smooth normals at the points.</param>
internal sealed class GroundSimplifier(int pointsPerSide, Vector3[] points, Vector3[] normals)
{
    private const int NoIndex = -1;

    private readonly List<Color> _triangleColors = [];

    /// <summary>Indices of three points for each triangle, counter-clockwise from above, or -1 for removed triangles.</summary>
    private readonly List<int> _cornerPoints = [];

    /// <summary>For each point, the first triangle corner at that point. It starts a linked list of all corners there.</summary>
    private readonly int[] _firstCorner = [.. Enumerable.Repeat(NoIndex, points.Length)];

    /// <summary>For each triangle corner, the next corner at the same point.</summary>
    private readonly List<int> _nextCorner = [];

    /// <summary>
    /// The error quadric of each point: a matrix from which the error of moving the point to another position is computed.
    /// </summary>
    private readonly Matrix4x4[] _quadrics = new Matrix4x4[points.Length];

    /// <summary>For each point, the neighbour that it can be merged into with the smallest error, and that error.</summary>
    private readonly (int Point, float Error)[] _mergeTargets = new (int, float)[points.Length];
    private bool _hasErrors;

    public void AddTriangle(int a, int b, int c, Func<Vector3, Vector3, Color> getColor)
    {
        _triangleColors.Add(getColor((points[a] + points[b] + points[c]) / 3, Vector3.Normalize(GetTriangleNormal(a, b, c))));
        foreach (var point in (ReadOnlySpan<int>)[a, b, c])
        {
            _nextCorner.Add(_firstCorner[point]);
            _firstCorner[point] = _cornerPoints.Count;
            _cornerPoints.Add(point);
        }
    }

    /// <summary>
    /// Builds the mesh. Its normals are between flat and smooth shading, so that facets are visible but their edges don't flicker.
    /// </summary>
    public Mesh ToMesh()
    {
        const float smoothness = 0.45f;
        var mesh = new MeshBuilder();
        for (var i = 0; i < _cornerPoints.Count; i += 3)
        {
            if (_cornerPoints[i] == NoIndex) continue;
            mesh.Paint = _triangleColors[i / 3];
            mesh.AddTriangle(points[_cornerPoints[i]], points[_cornerPoints[i + 1]], points[_cornerPoints[i + 2]]);
            var vertices = CollectionsMarshal.AsSpan(mesh.Vertices)[^3..];
            for (var k = 0; k < 3; k++)
                vertices[k].Normal = Vector3.Normalize(Vector3.Lerp(vertices[k].Normal, normals[_cornerPoints[i + k]], smoothness));
        }
        return mesh.ToMesh();
    }

    /// <summary>Removes points as long as the error stays small enough.</summary>
    /// <param name="maxError">Largest error to accept: the affected area in square metres, times the square of the distance in metres by
    /// which the surface moves.</param>
    public void Simplify(float maxError)
    {
        if (!_hasErrors) ComputeErrors();
        while (true)
        {
            var bestPoint = 0;
            for (var i = 1; i < _mergeTargets.Length; i++)
                if (_mergeTargets[i].Error < _mergeTargets[bestPoint].Error) bestPoint = i;
            if (_mergeTargets[bestPoint].Error > maxError) return;
            RemovePoint(bestPoint);
        }
    }

    /// <summary>
    /// Computes the error of removing each point. It grows with the change to the surface, and to the lines between different colours.
    /// </summary>
    private void ComputeErrors()
    {
        _hasErrors = true;
        for (var i = 0; i < _cornerPoints.Count; i++)
        {
            var (start, end, oppositePoint) = (_cornerPoints[i], _cornerPoints[GetNextCorner(i)], _cornerPoints[GetPreviousCorner(i)]);
            var normal = GetTriangleNormal(start, end, oppositePoint);
            if (i % 3 == 0)
            {
                var triangleQuadric = GetPlaneQuadric(start, normal, weight: normal.Length() / 2);
                _quadrics[start] += triangleQuadric;
                _quadrics[end] += triangleQuadric;
                _quadrics[oppositePoint] += triangleQuadric;
            }
            var contrast = GetColorContrast(i);
            if (contrast == 0) continue;
            var edgeVector = points[end] - points[start];
            var edgeQuadric = GetPlaneQuadric(start, Vector3.Cross(edgeVector, normal), weight: contrast * edgeVector.LengthSquared());
            _quadrics[start] += edgeQuadric;
            _quadrics[end] += edgeQuadric;
        }
        for (var i = 0; i < _mergeTargets.Length; i++) FindMergeTarget(i);
    }

    /// <summary>Returns the squared difference between the colours on both sides of the edge that begins at a triangle corner.</summary>
    private float GetColorContrast(int cornerIndex)
    {
        var (start, end) = (_cornerPoints[cornerIndex], _cornerPoints[GetNextCorner(cornerIndex)]);
        for (var i = _firstCorner[end]; i != NoIndex; i = _nextCorner[i])
        {
            if (_cornerPoints[GetNextCorner(i)] != start) continue;
            var (colorA, colorB) = (_triangleColors[cornerIndex / 3], _triangleColors[i / 3]);
            return new Vector3(colorA.R - colorB.R, colorA.G - colorB.G, colorA.B - colorB.B).LengthSquared();
        }
        return 0;
    }

    private Matrix4x4 GetPlaneQuadric(int pointIndex, Vector3 normal, float weight)
    {
        normal = Vector3.Normalize(normal);
        var plane = new Vector4(normal, -Vector3.Dot(normal, GetLocalPoint(pointIndex)));
        var weightedPlane = plane * weight;
        return Matrix4x4.Create(plane * weightedPlane.X, plane * weightedPlane.Y, plane * weightedPlane.Z, plane * weightedPlane.W);
    }

    /// <summary>
    /// Returns a point relative to the centre of this piece of ground. Squared map coordinates would lose too much precision.
    /// </summary>
    private Vector3 GetLocalPoint(int pointIndex) => points[pointIndex] - points[points.Length / 2];

    private void FindMergeTarget(int pointIndex)
    {
        _mergeTargets[pointIndex] = (NoIndex, float.PositiveInfinity);
        var (x, z) = (pointIndex % pointsPerSide, pointIndex / pointsPerSide);
        if (x == 0 || z == 0 || x == pointsPerSide - 1 || z == pointsPerSide - 1) return;
        for (var i = _firstCorner[pointIndex]; i != NoIndex; i = _nextCorner[i])
        {
            var neighbour = _cornerPoints[GetNextCorner(i)];
            var position = new Vector4(GetLocalPoint(neighbour), 1);
            var error = Vector4.Dot(Vector4.Transform(position, _quadrics[pointIndex]) + Vector4.Transform(position, _quadrics[neighbour]),
                position);
            if (error < _mergeTargets[pointIndex].Error && CanMoveTo(pointIndex, neighbour)) _mergeTargets[pointIndex] = (neighbour, error);
        }
    }

    /// <summary>Whether all triangles around a point would still face up if it moved to a neighbour's position.</summary>
    private bool CanMoveTo(int pointIndex, int targetIndex)
    {
        const float minNormalY = 0.5f;
        for (var i = _firstCorner[pointIndex]; i != NoIndex; i = _nextCorner[i])
        {
            var (b, c) = (_cornerPoints[GetNextCorner(i)], _cornerPoints[GetPreviousCorner(i)]);
            if (b != targetIndex && c != targetIndex && GetTriangleNormal(targetIndex, b, c).Y < minNormalY) return false;
        }
        return true;
    }

    private void RemovePoint(int pointIndex)
    {
        var neighbour = _mergeTargets[pointIndex].Point;
        for (var i = _firstCorner[pointIndex]; i != NoIndex; i = _nextCorner[i])
            if (_cornerPoints[GetNextCorner(i)] == neighbour || _cornerPoints[GetPreviousCorner(i)] == neighbour) RemoveTriangle(i / 3);
        for (int i = _firstCorner[pointIndex], nextCorner; i != NoIndex; i = nextCorner)
        {
            nextCorner = _nextCorner[i];
            (_cornerPoints[i], _nextCorner[i], _firstCorner[neighbour]) = (neighbour, _firstCorner[neighbour], i);
        }
        _quadrics[neighbour] += _quadrics[pointIndex];
        _mergeTargets[pointIndex] = (NoIndex, float.PositiveInfinity);
        FindMergeTarget(neighbour);
        for (var i = _firstCorner[neighbour]; i != NoIndex; i = _nextCorner[i]) FindMergeTarget(_cornerPoints[GetNextCorner(i)]);
    }

    private void RemoveTriangle(int triangleIndex)
    {
        for (var i = triangleIndex * 3; i < triangleIndex * 3 + 3; i++)
        {
            ref var link = ref _firstCorner[_cornerPoints[i]];
            while (link != i) link = ref CollectionsMarshal.AsSpan(_nextCorner)[link];
            link = _nextCorner[i];
        }
        for (var i = triangleIndex * 3; i < triangleIndex * 3 + 3; i++) _cornerPoints[i] = NoIndex;
    }

    /// <summary>Returns the normal of a triangle, which points up. Its length is twice the triangle's area.</summary>
    private Vector3 GetTriangleNormal(int a, int b, int c) => Vector3.Cross(points[c] - points[a], points[b] - points[a]);

    private static int GetNextCorner(int cornerIndex) => cornerIndex % 3 == 2 ? cornerIndex - 2 : cornerIndex + 1;
    private static int GetPreviousCorner(int cornerIndex) => cornerIndex % 3 == 0 ? cornerIndex + 2 : cornerIndex - 1;
}
