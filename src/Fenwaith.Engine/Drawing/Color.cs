namespace Fenwaith.Engine;

/// <summary>An sRGB colour with opacity, each component from 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0);

    /// <summary>Converts 0xRRGGBB, which keeps colour tables readable.</summary>
    public static implicit operator Color(int rgb) => new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f);

    /// <summary>Makes the colour darker (below 1) or lighter (above 1).</summary>
    public Color Shade(float factor) => new(Math.Clamp(R * factor, 0, 1), Math.Clamp(G * factor, 0, 1), Math.Clamp(B * factor, 0, 1), A);

    public Color Mix(Color other, float fraction) => new(
        R + (other.R - R) * fraction, G + (other.G - G) * fraction, B + (other.B - B) * fraction, A + (other.A - A) * fraction);

    /// <summary>Multiplies two colours, like light that shines through tinted glass.</summary>
    public Color Tint(Color other) => new(R * other.R, G * other.G, B * other.B, A * other.A);
    public Color Fade(float opacity) => this with { A = Math.Clamp(A * opacity, 0, 1) };

    /// <summary>The colour in linear space, where light can be added and multiplied. Approximates the sRGB curve by a square.</summary>
    internal Vector3 LinearColor => new(R * R, G * G, B * B);
}
