namespace Fenwaith.Content;

/// <summary>Snow or embers in the air. They only exist in a box in front of the camera, so a few are enough to fill the view.</summary>
public sealed class FloatingSpecks : Component
{
    private const int Count = 170;

    /// <summary>Side length in metres of the box that contains the particles.</summary>
    private const float BoxSize = 25;

    /// <summary>Metres from the camera to the centre of the box that contains the particles.</summary>
    private const float BoxDistance = 10;

    /// <summary>Particles that are closer to the camera than this, in metres, are invisible.</summary>
    private const float Nearest = 2.5f;

    /// <summary>Distance from the camera, in metres, at which particles begin to fade out.</summary>
    private const float Clear = 11;

    /// <summary>Distance from the camera, in metres, at which particles have faded out completely.</summary>
    private const float Farthest = 19;

    private readonly Vertex[] _corners = new Vertex[Count * 4];
    private Mesh _mesh = null!;

    public required Specks Specks { get; init; }

    public override void Created()
    {
        var indices = new int[Count * 6];
        for (var i = 0; i < Count; i++)
            for (var k = 0; k < 6; k++) indices[i * 6 + k] = i * 4 + (k < 3 ? k : (k - 2) % 4); // two triangles: 0 1 2 and 1 2 3
        foreach (ref var corner in _corners.AsSpan())
        {
            corner.Normal = Vector3.UnitY; // lighting needs a normal
            corner.Color = Color.White;
        }
        _mesh = new Mesh(_corners, indices);
        Node.Add(new Model { Mesh = _mesh, Materials = { new Material(MaterialKind.Blended, Specks.Color) } });
    }

    public override void LateFrame()
    {
        if (Scenes.MainCamera is not { } camera) return;
        var (eye, time) = (camera.Node.Position, (float)(Clock.Now % 3600));
        var middle = eye + camera.Node.Forward * BoxDistance;
        for (var i = 0; i < Count; i++)
        {
            var at = new Vector3(
                Noise.At(i, 1) * BoxSize + time * 1.2f,
                Noise.At(i, 2) * BoxSize - time * Specks.Fall,
                Noise.At(i, 3) * BoxSize + MathF.Sin(time + i) * 0.4f);
            at = new(Wrap(at.X, middle.X), Wrap(at.Y, middle.Y), Wrap(at.Z, middle.Z));
            var distance = Vector3.Distance(at, eye);
            var right = camera.Node.Right * (0.02f + 0.035f * Noise.At(i, 4));
            var up = camera.Node.Up * (0.022f + 0.038f * Noise.At(i, 4));
            var strength = distance < Nearest ? 0 : Specks.Strength * Noise.SmoothStep(Farthest, Clear, distance);
            Set(i * 4, at - right, strength);
            Set(i * 4 + 1, at + up, strength);
            Set(i * 4 + 2, at - up, strength);
            Set(i * 4 + 3, at + right, strength);
        }
        _mesh.MarkChanged();
    }

    private void Set(int index, Vector3 at, float strength)
    {
        ref var corner = ref _corners[index];
        corner.Position = at;
        corner.Untinted = (byte)(255 * Math.Clamp(strength, 0, 1));
    }

    private static float Wrap(float value, float middle) =>
        middle + ((value - middle) % BoxSize + BoxSize * 1.5f) % BoxSize - BoxSize / 2;
}
