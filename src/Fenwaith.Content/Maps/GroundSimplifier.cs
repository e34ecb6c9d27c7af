using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// A square piece of ground whose triangles can be simplified. Points are removed one by one, always the one that changes the shape least,
/// so cliffs and the edges of roads remain, while level land is reduced to a few large triangles. Points on the border always remain, so
/// that neighbouring pieces fit together at any level of detail.
/// </summary>
/// <param name="across">Number of points along each side.</param>
/// <param name="points">The points, row by row.</param>
/// <param name="normals">Smooth normals at the points.</param>
internal sealed class GroundSimplifier(int across, Vector3[] points, Vector3[] normals)
{
    private const int None = -1;

    private readonly List<Color> _colors = [];

    /// <summary>Indices of three points for each triangle, counter-clockwise from above, or -1 for removed triangles.</summary>
    private readonly List<int> _corners = [];

    /// <summary>For each point, the first triangle corner at that point. It starts a linked list of all corners there.</summary>
    private readonly int[] _firstCorner = [.. Enumerable.Repeat(None, points.Length)];

    /// <summary>For each triangle corner, the next corner at the same point.</summary>
    private readonly List<int> _nextCorner = [];

    /// <summary>
    /// For each point, a quadric: a matrix that gives the squared distance between any position and the planes in which the point should
    /// stay.
    /// </summary>
    private readonly Matrix4x4[] _planes = new Matrix4x4[points.Length];

    /// <summary>For each point, the neighbour into which it can best be merged, and the error that this causes.</summary>
    private readonly (int Point, float Loss)[] _mergeTargets = new (int, float)[points.Length];
    private bool _hasErrors;

    public void Add(int a, int b, int c, Func<Vector3, Vector3, Color> paint)
    {
        _colors.Add(paint((points[a] + points[b] + points[c]) / 3, Vector3.Normalize(Cross(a, b, c))));
        foreach (var point in (ReadOnlySpan<int>)[a, b, c])
        {
            _nextCorner.Add(_firstCorner[point]);
            _firstCorner[point] = _corners.Count;
            _corners.Add(point);
        }
    }

    /// <summary>
    /// Builds the mesh. Its normals are between flat and smooth shading, so that facets are visible but their edges don't flicker.
    /// </summary>
    public Mesh ToMesh()
    {
        const float rounded = 0.45f;
        var mesh = new MeshBuilder();
        for (var i = 0; i < _corners.Count; i += 3)
        {
            if (_corners[i] == None) continue;
            mesh.Paint = _colors[i / 3];
            mesh.Triangle(points[_corners[i]], points[_corners[i + 1]], points[_corners[i + 2]]);
            var corners = CollectionsMarshal.AsSpan(mesh.Vertices)[^3..];
            for (var k = 0; k < 3; k++)
                corners[k].Normal = Vector3.Normalize(Vector3.Lerp(corners[k].Normal, normals[_corners[i + k]], rounded));
        }
        return mesh.ToMesh();
    }

    /// <summary>Removes points as long as the error stays small enough.</summary>
    /// <param name="most">Largest error to accept: the affected area in square metres, times the square of the distance in metres by
    /// which the surface moves.</param>
    public void Thin(float most)
    {
        if (!_hasErrors) ComputeErrors();
        while (true)
        {
            var least = 0;
            for (var i = 1; i < _mergeTargets.Length; i++)
                if (_mergeTargets[i].Loss < _mergeTargets[least].Loss) least = i;
            if (_mergeTargets[least].Loss > most) return;
            RemovePoint(least);
        }
    }

    /// <summary>
    /// Computes the error that removing each point would cause. A point should stay in the planes of its triangles and, where two colours
    /// meet, on the line between them.
    /// </summary>
    private void ComputeErrors()
    {
        _hasErrors = true;
        for (var i = 0; i < _corners.Count; i++)
        {
            var (from, to, last) = (_corners[i], _corners[After(i)], _corners[Before(i)]);
            var normal = Cross(from, to, last);
            if (i % 3 == 0)
            {
                var facet = GetPlaneQuadric(from, normal, weight: normal.Length() / 2);
                _planes[from] += facet;
                _planes[to] += facet;
                _planes[last] += facet;
            }
            var contrast = GetColorContrast(i);
            if (contrast == 0) continue;
            var way = points[to] - points[from];
            var edge = GetPlaneQuadric(from, Vector3.Cross(way, normal), weight: contrast * way.LengthSquared());
            _planes[from] += edge;
            _planes[to] += edge;
        }
        for (var i = 0; i < _mergeTargets.Length; i++) FindMergeTarget(i);
    }

    /// <summary>Returns the squared difference between the colours on both sides of the edge that begins at a triangle corner.</summary>
    private float GetColorContrast(int corner)
    {
        var (from, to) = (_corners[corner], _corners[After(corner)]);
        for (var i = _firstCorner[to]; i != None; i = _nextCorner[i])
        {
            if (_corners[After(i)] != from) continue;
            var (one, other) = (_colors[corner / 3], _colors[i / 3]);
            return new Vector3(one.R - other.R, one.G - other.G, one.B - other.B).LengthSquared();
        }
        return 0;
    }

    private Matrix4x4 GetPlaneQuadric(int through, Vector3 normal, float weight)
    {
        normal = Vector3.Normalize(normal);
        var plane = new Vector4(normal, -Vector3.Dot(normal, GetLocalPoint(through)));
        var weighed = plane * weight;
        return Matrix4x4.Create(plane * weighed.X, plane * weighed.Y, plane * weighed.Z, plane * weighed.W);
    }

    /// <summary>
    /// Returns a point relative to the centre of this piece of ground. Squared map coordinates would lose too much precision.
    /// </summary>
    private Vector3 GetLocalPoint(int point) => points[point] - points[points.Length / 2];

    private void FindMergeTarget(int point)
    {
        _mergeTargets[point] = (None, float.PositiveInfinity);
        var (x, z) = (point % across, point / across);
        if (x == 0 || z == 0 || x == across - 1 || z == across - 1) return;
        for (var i = _firstCorner[point]; i != None; i = _nextCorner[i])
        {
            var heir = _corners[After(i)];
            var place = new Vector4(GetLocalPoint(heir), 1);
            var loss = Vector4.Dot(Vector4.Transform(place, _planes[point]) + Vector4.Transform(place, _planes[heir]),
                place);
            if (loss < _mergeTargets[point].Loss && CanMove(point, heir)) _mergeTargets[point] = (heir, loss);
        }
    }

    /// <summary>Whether all triangles around a point would still face up if it moved to a neighbour's position.</summary>
    private bool CanMove(int point, int to)
    {
        const float least = 0.5f;
        for (var i = _firstCorner[point]; i != None; i = _nextCorner[i])
        {
            var (b, c) = (_corners[After(i)], _corners[Before(i)]);
            if (b != to && c != to && Cross(to, b, c).Y < least) return false;
        }
        return true;
    }

    private void RemovePoint(int point)
    {
        var heir = _mergeTargets[point].Point;
        for (var i = _firstCorner[point]; i != None; i = _nextCorner[i])
            if (_corners[After(i)] == heir || _corners[Before(i)] == heir) Remove(i / 3);
        for (int i = _firstCorner[point], next; i != None; i = next)
        {
            next = _nextCorner[i];
            (_corners[i], _nextCorner[i], _firstCorner[heir]) = (heir, _firstCorner[heir], i);
        }
        _planes[heir] += _planes[point];
        _mergeTargets[point] = (None, float.PositiveInfinity);
        FindMergeTarget(heir);
        for (var i = _firstCorner[heir]; i != None; i = _nextCorner[i]) FindMergeTarget(_corners[After(i)]);
    }

    private void Remove(int facet)
    {
        for (var i = facet * 3; i < facet * 3 + 3; i++)
        {
            ref var link = ref _firstCorner[_corners[i]];
            while (link != i) link = ref CollectionsMarshal.AsSpan(_nextCorner)[link];
            link = _nextCorner[i];
        }
        for (var i = facet * 3; i < facet * 3 + 3; i++) _corners[i] = None;
    }

    /// <summary>Returns the normal of a triangle, which points up. Its length is twice the triangle's area.</summary>
    private Vector3 Cross(int a, int b, int c) => Vector3.Cross(points[c] - points[a], points[b] - points[a]);

    private static int After(int corner) => corner % 3 == 2 ? corner - 2 : corner + 1;
    private static int Before(int corner) => corner % 3 == 0 ? corner + 2 : corner - 1;
}
