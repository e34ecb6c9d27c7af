namespace Fenwaith.Content;

public sealed partial class VehicleBuilder
{
    /// <summary>Adds a tyre with a coloured hub, which turns about its own joint.</summary>
    private void AddWheel(Vector3 centre, float radius, float width, string name = "Wheel")
    {
        var previousJoint = _mesh.Joint;
        _mesh.Joint = AddJoint(name, BodyJoint, centre);
        var rimColor = _paints.Light;
        _mesh.UsePaint(VehiclePaints.Rubber);
        if (_isLowDetail)
        {
            _mesh.AddLathe(centre, Vector3.UnitX, 8, new Vector2(-width / 2, radius), new(width / 2, radius));
            _mesh.UsePaint(rimColor);
            _mesh.AddDisc(centre + Vector3.UnitX * (width / 2 + 0.02f), Vector3.UnitX, radius * 0.58f, 8);
            _mesh.Joint = previousJoint;
            return;
        }
        _mesh.AddLathe(centre, Vector3.UnitX, 12,
            i => i switch { 0 => null, 1 => VehiclePaints.Gunmetal, 2 => VehiclePaints.GapColor, _ => rimColor },
            new(-width / 2, radius),
            new(width * 0.34f, radius),
            new(width / 2, radius * 0.82f),
            new(width * 0.47f, radius * 0.6f),
            new(width * 0.36f, radius * 0.54f),
            new(width * 0.52f, radius * 0.2f));
        for (var i = 0; i < 5; i++)
        {
            var angle = i * MathF.Tau / 5;
            var holePosition = centre + new Vector3(width * 0.46f, MathF.Cos(angle) * radius * 0.4f, MathF.Sin(angle) * radius * 0.4f);
            _mesh.UsePaint(VehiclePaints.GapColor);
            _mesh.AddDisc(holePosition, Vector3.UnitX, radius * 0.08f, 4);
        }
        _mesh.Joint = previousJoint;
    }

    /// <summary>Adds a track around a row of road wheels. Seen from the side, it is a flat loop.</summary>
    private void AddTrack(float innerX, float outerX, float frontZ, float rearZ, float topHeight, int roadWheelCount)
    {
        float endRadius = 0.4f, roadWheelRadius = 0.34f, firstHubZ = frontZ - 0.95f, lastHubZ = rearZ + 0.95f;
        List<(Vector2 Centre, float Radius)> wheels =
        [
            (new(frontZ - endRadius, topHeight - endRadius), endRadius),
            (new(rearZ + endRadius, topHeight - endRadius), endRadius),
            (new(firstHubZ, roadWheelRadius), roadWheelRadius),
            (new(lastHubZ, roadWheelRadius), roadWheelRadius),
        ];
        // an even number, because two kinds of links alternate
        var linkCount = 2 * (int)MathF.Round((frontZ - rearZ) * (_isLowDetail ? 0.85f : 2.05f));
        var finePoints = GetBeltOutline(wheels, LinkPositionCount * linkCount);
        var centre = new Vector2((frontZ + rearZ) / 2, topHeight / 2);
        var linkPoints = finePoints.Where(static (_, i) => i % LinkPositionCount == 0).ToArray();
        var previousJoint = _mesh.Joint;
        // one copy of the links for each step of the track's animation
        for (var linkPosition = 0; linkPosition < LinkPositionCount; linkPosition++)
        {
            _mesh.Joint = AddJoint("Track", BodyJoint, new((innerX + outerX) / 2, centre.Y, centre.X));
            for (var i = 0; i < linkPoints.Length; i++)
            {
                // Each step moves the links by a fraction of the distance to the next link of the same kind, so that the animation repeats
                // seamlessly.
                var pointIndex = i * LinkPositionCount + 2 * (LinkPositionCount - linkPosition);
                // counter-clockwise in the (z, y) plane
                var (a, b) = (finePoints[pointIndex % finePoints.Length], finePoints[(pointIndex + LinkPositionCount) % finePoints.Length]);
                var isLink = i % 2 == 0;
                _mesh.UsePaint(isLink ? VehiclePaints.Gunmetal : VehiclePaints.Rubber);
                var x = outerX + (isLink ? 0.025f : 0);
                _mesh.AddQuad(ToVector3(a, innerX), ToVector3(b, innerX), ToVector3(b, x), ToVector3(a, x));
                _mesh.AddQuad(ToVector3(a, x), ToVector3(b, x), ToVector3(MoveInwards(b, 0.13f), x), ToVector3(MoveInwards(a, 0.13f), x));
            }
        }
        _mesh.Joint = previousJoint;
        // Dark surfaces that close the gap behind the wheels. Otherwise, the outline that highlights the vehicle would show through it.
        _mesh.UsePaint(VehiclePaints.GapColor);
        // The outer surface is slightly smaller than the track and the inner one slightly larger, so that no light shines through.
        Vector3[] outerPoints = [.. linkPoints.Select(point => ToVector3(MoveInwards(point, 0.05f), outerX - 0.05f))];
        Vector3[] innerPoints = [.. linkPoints.Select(point => ToVector3(MoveInwards(point, -0.04f), innerX))];
        for (var i = 1; i + 1 < linkPoints.Length; i++)
        {
            _mesh.AddTriangle(outerPoints[0], outerPoints[i], outerPoints[i + 1]);
            _mesh.AddTriangle(innerPoints[0], innerPoints[i + 1], innerPoints[i]);
        }
        foreach (var (hub, radius) in wheels.Take(2)) AddTrackWheel(ToVector3(hub, outerX), radius - 0.08f);
        for (var i = 0; i < roadWheelCount; i++)
        {
            var hub = ToVector3(new(float.Lerp(firstHubZ, lastHubZ, i / (roadWheelCount - 1f)), roadWheelRadius), outerX);
            _mesh.Joint = AddJoint("Wheel", BodyJoint, hub with { X = outerX - 0.05f });
            AddTrackWheel(hub, roadWheelRadius - 0.03f);
            if (!_isLowDetail) AddHubHoles(hub with { X = outerX + 0.015f });
            _mesh.Joint = previousJoint;
        }

        static Vector3 ToVector3(Vector2 point, float x) => new(x, point.Y, point.X);
        Vector2 MoveInwards(Vector2 point, float distance) => point + Vector2.Normalize(centre - point) * distance;
    }

    /// <param name="hub">Centre of the wheel, on the outer side of the track.</param>
    private void AddTrackWheel(Vector3 hub, float radius)
    {
        _mesh.UsePaint(_paints.Secondary);
        if (_isLowDetail) _mesh.AddDisc(hub with { X = hub.X - 0.03f }, Vector3.UnitX, radius, 6);
        else
            _mesh.AddLathe(hub with { X = hub.X - 0.05f }, Vector3.UnitX, 7, i => i == 0 ? null : _paints.Light.Shade(0.85f),
                new(0, radius), new(0.03f, radius * 0.66f), new(0.1f, radius * 0.4f));
    }

    /// <summary>Adds holes to a wheel, which show that it is turning.</summary>
    private void AddHubHoles(Vector3 hub)
    {
        _mesh.UsePaint(VehiclePaints.GapColor);
        for (var i = 0; i < 5; i++)
        {
            var angle = i * MathF.Tau / 5;
            _mesh.AddDisc(hub + 0.19f * new Vector3(0, MathF.Cos(angle), MathF.Sin(angle)), Vector3.UnitX, 0.05f, 4);
        }
    }

    /// <summary>Adds a piece of an arm or a leg between two points.</summary>
    private void AddLimb(Vector3 start, Vector3 end, float width, float depth, float taper = 0.75f)
    {
        var limbAxis = Vector3.Normalize(end - start);
        var sideAxis = Vector3.Normalize(Vector3.Cross(limbAxis, MathF.Abs(limbAxis.Z) > 0.9f ? Vector3.UnitY : Vector3.UnitZ));
        var forwardAxis = Vector3.Cross(sideAxis, limbAxis);
        if (_isLowDetail)
        {
            _mesh.AddLoft([CreateSquare(start, 0.9f), CreateSquare(end, taper)]);
            return;
        }
        Vector3[][] rings =
        [
            CreateOctagon(start, 0.8f),
            CreateOctagon(Vector3.Lerp(start, end, 0.16f), 1),
            CreateOctagon(Vector3.Lerp(start, end, 0.8f), taper),
            CreateOctagon(end, taper * 0.8f),
        ];
        _mesh.AddLoft(rings, static (_, i) => i is 0 or 2 or 4 or 6);

        Vector3[] CreateSquare(Vector3 centre, float scale)
        {
            var (a, b) = (sideAxis * width + forwardAxis * depth, sideAxis * width - forwardAxis * depth);
            return [centre + a / 2 * scale, centre + b / 2 * scale, centre - a / 2 * scale, centre - b / 2 * scale];
        }

        Vector3[] CreateOctagon(Vector3 centre, float scale)
        {
            var (halfWidth, halfDepth) = (sideAxis * width / 2 * scale, forwardAxis * depth / 2 * scale);
            return
            [
                centre + halfWidth * 0.6f + halfDepth, centre + halfWidth + halfDepth * 0.6f,
                centre + halfWidth - halfDepth * 0.6f, centre + halfWidth * 0.6f - halfDepth,
                centre - halfWidth * 0.6f - halfDepth, centre - halfWidth - halfDepth * 0.6f,
                centre - halfWidth + halfDepth * 0.6f, centre - halfWidth * 0.6f + halfDepth,
            ];
        }
    }

    private void AddKnuckle(Vector3 position, float radius, float width, Color? color = null)
    {
        _mesh.UsePaint(color ?? VehiclePaints.Gunmetal);
        if (_isLowDetail)
        {
            _mesh.AddBox(position, new(width, radius * 1.7f, radius * 1.7f));
            return;
        }
        _mesh.AddLathe(position, Vector3.UnitX, 8,
            new Vector2(-width * 0.5f, radius * 0.7f), new(-width * 0.42f, radius),
            new(width * 0.42f, radius), new(width * 0.5f, radius * 0.7f));
    }

    /// <summary>Returns the outline of a belt around some wheels, divided into equal steps.</summary>
    private static Vector2[] GetBeltOutline(List<(Vector2 Centre, float Radius)> wheels, int stepCount)
    {
        const int pointsPerWheel = 24;
        Vector2[] wheelPoints = [.. wheels.SelectMany(static wheel =>
            Enumerable.Range(0, pointsPerWheel).Select(i => GetPoint(wheel.Centre, wheel.Radius + 0.05f, i)))];
        var hull = new Vector2[wheelPoints.Length * 2];
        return Geometry2D.ResampleOutline(hull.AsSpan(0, Geometry2D.FindConvexHull(wheelPoints, hull)), stepCount);

        static Vector2 GetPoint(Vector2 centre, float radius, int pointIndex)
        {
            var angle = pointIndex * MathF.Tau / pointsPerWheel;
            return centre + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * radius;
        }
    }
}
