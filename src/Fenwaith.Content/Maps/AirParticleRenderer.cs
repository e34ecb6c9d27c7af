namespace Fenwaith.Content;

/// <summary>Particles in the air: snow, which falls, or embers, which rise.</summary>
/// <param name="FallSpeed">Falling speed in metres per second. Particles with a negative speed rise.</param>
public sealed record AirParticles(Color Color, float Opacity, float FallSpeed);

/// <summary>Draws the particles in the air. They only exist in a box in front of the camera, so a few fill the view.</summary>
public sealed class AirParticleRenderer : Component
{
    private const int ParticleCount = 170;
    private const float BoxSize = 25; // side length in metres
    private const float BoxDistance = 10; // metres from the camera to the centre of the box

    // Metres from the camera. Closer particles are invisible, and distant ones fade out between the other two values.
    private const float MinDistance = 2.5f, FadeStartDistance = 11, MaxDistance = 19;

    /// <summary>Each particle is a square on one corner: its left, upper, lower and right vertex.</summary>
    private readonly Vertex[] _vertices = new Vertex[ParticleCount * 4];
    private readonly Mesh _mesh;

    public AirParticleRenderer()
    {
        foreach (ref var vertex in _vertices.AsSpan())
        {
            vertex.Normal = Vector3.UnitY; // lighting needs a normal
            vertex.Color = Color.White;
        }
        List<int> indices = [];
        for (var i = 0; i < _vertices.Length; i += 4) indices.AddRange([i, i + 1, i + 2, i + 1, i + 2, i + 3]);
        _mesh = new Mesh(_vertices, [.. indices]);
    }

    public required AirParticles Particles { get; init; }

    public override void OnCreated() =>
        Node.Add(new Model { Mesh = _mesh, Materials = { new Material(MaterialKind.Blended, Particles.Color) } });

    public override void OnLateFrame()
    {
        const float minHalfWidth = 0.02f, minHalfHeight = 0.022f; // metres
        const float maxExtraWidth = 0.035f, maxExtraHeight = 0.038f;
        if (Scenes.MainCamera is not { } camera) return;
        var cameraPosition = camera.Node.Position;
        // A larger number would be too inexact for smooth movement. So all particles jump once an hour.
        var time = (float)(Clock.Now % 3600);
        var centre = cameraPosition + camera.Node.Forward * BoxDistance;
        for (var i = 0; i < ParticleCount; i++)
        {
            var position = GetPosition(i, time, centre);
            var opacity = GetOpacity(Vector3.Distance(position, cameraPosition));
            var relativeSize = Noise.GetValue(i, 4); // from 0 to 1
            var right = camera.Node.Right * (minHalfWidth + maxExtraWidth * relativeSize);
            var up = camera.Node.Up * (minHalfHeight + maxExtraHeight * relativeSize);
            SetVertex(i * 4, position - right, opacity);
            SetVertex(i * 4 + 1, position + up, opacity);
            SetVertex(i * 4 + 2, position - up, opacity);
            SetVertex(i * 4 + 3, position + right, opacity);
        }
        _mesh.MarkChanged();
    }

    /// <summary>Returns where a particle is while it drifts, falls and sways within the box.</summary>
    private Vector3 GetPosition(int i, float time, Vector3 boxCentre)
    {
        const float driftSpeed = 1.2f, swayDistance = 0.4f;
        return new(
            WrapIntoBox(Noise.GetValue(i, 1) * BoxSize + time * driftSpeed, boxCentre.X),
            WrapIntoBox(Noise.GetValue(i, 2) * BoxSize - time * Particles.FallSpeed, boxCentre.Y),
            WrapIntoBox(Noise.GetValue(i, 3) * BoxSize + MathF.Sin(time + i) * swayDistance, boxCentre.Z));
    }

    private float GetOpacity(float distance) =>
        distance < MinDistance ? 0 : Particles.Opacity * Noise.FadeOut(distance, from: FadeStartDistance, to: MaxDistance);

    private void SetVertex(int index, Vector3 position, float opacity)
    {
        ref var vertex = ref _vertices[index];
        vertex.Position = position;
        vertex.OwnColorWeight = (byte)(255 * Math.Clamp(opacity, 0, 1)); // blended materials use it as the opacity
    }

    /// <summary>Moves a coordinate by whole box sizes until it lies in the box.</summary>
    private static float WrapIntoBox(float value, float centre)
    {
        var offset = (value - centre) % BoxSize; // may be negative
        var distanceFromEdge = (offset + BoxSize * 1.5f) % BoxSize; // from 0 to the size of the box
        return centre + distanceFromEdge - BoxSize / 2;
    }
}
