namespace Fenwaith.Content;

/// <summary>
/// The shapes of hulls, which tell the nations apart: cast and round for nation 1, folded from sloped plates for nation 2, and a welded box
/// for nation 3.
/// </summary>
internal static class NationHulls
{
    /// <summary>Returns the cross-sections of a hull from its rear to its front. Its centre is the origin.</summary>
    /// <param name="sharpness">How pointed the front is, from 0 (blunt) to 1 (sharp).</param>
    public static HullSection[] CreateSections(int nation, Vector3 size, float sharpness, bool isLowDetail)
    {
        float halfWidth = size.X / 2, height = size.Y, length = size.Z;
        return nation switch
        {
            1 when isLowDetail =>
            [
                CreateSection(-0.5f, 0.62f, 0.15f, 0.74f, 0.34f, 0.4f),
                CreateSection(-0.3f, 1, 0, 1, 0.34f, 0.42f),
                CreateSection(0.16f, 1, 0, 1, 0.34f, 0.42f),
                CreateSection(0.5f, 0.74f - 0.2f * sharpness, 0.12f, 0.68f - 0.22f * sharpness, 0.36f, 0.4f),
            ],
            1 =>
            [
                CreateSection(-0.5f, 0.55f, 0.22f, 0.66f, 0.34f, 0.4f),
                CreateSection(-0.41f, 0.86f, 0.06f, 0.9f, 0.34f, 0.4f),
                CreateSection(-0.16f, 1, 0, 1, 0.34f, 0.42f),
                CreateSection(0.14f, 1, 0, 1, 0.34f, 0.42f),
                CreateSection(0.37f, 0.94f - 0.1f * sharpness, 0.03f, 0.92f - 0.16f * sharpness, 0.36f, 0.42f),
                CreateSection(0.5f, 0.74f - 0.2f * sharpness, 0.12f, 0.68f - 0.22f * sharpness, 0.36f, 0.4f),
            ],
            2 =>
            [
                CreateSection(-0.5f, 0.78f, 0.16f, 0.82f, 0.3f, 0.5f, 0.08f),
                CreateSection(-0.4f, 1, 0, 1, 0.3f, 0.6f, 0.08f),
                CreateSection(0.16f - 0.14f * sharpness, 1, 0, 1, 0.3f, 0.6f, 0.08f),
                CreateSection(0.5f, 0.9f - 0.32f * sharpness, 0.1f, 0.72f - 0.4f * sharpness, 0.22f, 0.55f, 0.06f),
            ],
            _ =>
            [
                CreateSection(-0.5f, 0.9f, 0.08f, 0.9f, 0.07f, 0.1f, 0.06f),
                CreateSection(-0.45f, 1, 0, 1, 0.08f, 0.12f, 0.06f),
                CreateSection(0.34f - 0.1f * sharpness, 1, 0, 1, 0.08f, 0.12f, 0.06f),
                CreateSection(0.47f, 0.98f, 0.02f, 0.8f - 0.28f * sharpness, 0.08f, 0.14f, 0.06f),
                CreateSection(0.5f, 0.9f, 0.08f, 0.7f - 0.28f * sharpness, 0.08f, 0.14f, 0.06f),
            ],
        };

        // Creates a cross-section of the hull. All values are fractions of the hull's size.
        HullSection CreateSection(float relativeZ, float width, float bottom, float top, float cornerCutX, float cornerCutY,
            float bottomCut = 0.12f)
        {
            var topCut = new Vector2(cornerCutX * halfWidth * width, cornerCutY * height * (top - bottom));
            var lowerCut = new Vector2(bottomCut * halfWidth, bottomCut * height);
            return new(relativeZ * length, halfWidth * width, (bottom - 0.5f) * height, (top - 0.5f) * height, topCut, lowerCut);
        }
    }
}
