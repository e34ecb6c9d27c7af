namespace Fenwaith.Engine;

/// <summary>A vertex as it is sent to the graphics card. Light and shadow that never change are baked into it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct Vertex
{
    public Vector3 Position;
    public sbyte NormalX, NormalY, NormalZ;

    private sbyte _thinFlag;
    public byte Red, Green, Blue;

    /// <summary>How much of its own colour the vertex keeps: 255 for all of it, 0 to use the material's colour instead.</summary>
    public byte OwnColorWeight;

    /// <summary>Index of the node in <see cref="Model.Joints"/> that moves the vertex. Its position is relative to that node.</summary>
    public byte Joint;

    /// <summary>Baked light from the sky; 255 means that nothing blocks it.</summary>
    public byte AmbientLight;

    /// <summary>Baked light from the sun; 255 means that nothing blocks it.</summary>
    public byte SunLight;

    /// <summary>How much the surface glows: 0 is only lit by the scene, and 255 shines by itself.</summary>
    public byte Glow;

    public Vector3 Normal
    {
        readonly get => new(NormalX / 127f, NormalY / 127f, NormalZ / 127f);
        set => (NormalX, NormalY, NormalZ) = ((sbyte)(value.X * 127), (sbyte)(value.Y * 127), (sbyte)(value.Z * 127));
    }

    /// <summary>Whether the vertex belongs to a part that is too thin to cast a shadow, such as an antenna.</summary>
    public bool IsThin
    {
        readonly get => _thinFlag != 0;
        set => _thinFlag = (sbyte)(value ? 1 : 0);
    }

    public Color Color
    {
        readonly get => new(Red / 255f, Green / 255f, Blue / 255f);
        set => (Red, Green, Blue) = (ToByte(value.R), ToByte(value.G), ToByte(value.B));
    }

    internal static byte ToByte(float fraction) => (byte)(Math.Clamp(fraction, 0, 1) * 255 + 0.5f);
}
