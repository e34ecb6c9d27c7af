namespace Fenwaith.Game;

// Methods for images over the battle, and for nodes in front of a camera
public static partial class GuiUtils
{
    private const float InitialFadeOpacity = 0.5f;

    /// <summary>Returns the centre of an image on the screen, in pixels.</summary>
    public static Vector3 GetScreenPointOfCenteredGuiTexture(ViewportImage image)
    {
        var position = image.Node.Position;
        var corner = new Vector2(position.X * Screen.Width, position.Y * Screen.Height) + image.PixelOffset;
        return new(corner + image.Size * 0.5f, position.Z);
    }

    public static Vector2 GetGuiTextureSize(ViewportImage image) => image.Size;

    /// <summary>Resizes an image and centres it on its node.</summary>
    public static void SetGuiTextureSize(ViewportImage image, Vector2 size)
    {
        image.Size = size;
        image.PixelOffset = size * -0.5f;
    }

    public static void SetGuiTextureWidth(ViewportImage image, float newWidth) => image.Size = image.Size with { X = newWidth };

    /// <param name="position">Position of the image's centre, in pixels from its node.</param>
    public static void SetGuiTextureToPosition(ViewportImage image, Vector2 position) =>
        image.PixelOffset = position - image.Size * 0.5f;

    /// <param name="scaleFactor">Number of pixels by which the image grows per second.</param>
    public static void ScaleGuiTexture(ViewportImage image, Vector2 position, float scaleFactor, float deltaTime)
    {
        SetGuiTextureSize(image, image.Size + new Vector2(scaleFactor * deltaTime));
        SetGuiTextureToPosition(image, position);
    }

    public static void ScaleGuiTexturePixelInset(ViewportImage image, float scaleFactor)
    {
        image.PixelOffset *= scaleFactor;
        image.Size *= scaleFactor;
    }

    /// <summary>Scales an image with the screen's height. Call this only once, because each call scales the image again.</summary>
    public static void ResizeGuiTextureByScreen(ViewportImage? image)
    {
        if (image.OrNull() != null) SetGuiTextureSize(image!, image!.Size * ScreenScale);
    }

    public static void ShowFadeableGuiTexture(ViewportImage image)
    {
        image.IsEnabled = true;
        ColorUtils.SetGuiTextureColorAlpha(image, InitialFadeOpacity);
    }

    /// <summary>Fades an image out, then hides it. Call this in every frame.</summary>
    /// <param name="fadeSpeed">Opacity that the image loses per second.</param>
    public static void FadeGuiTextureIfAny(ViewportImage image,
        float activationTime, float timeToStartFading, float fadeSpeed, float deltaTime)
    {
        if (!image.IsEnabled || Clock.Now < activationTime + timeToStartFading) return;
        var alpha = image.Color.A - fadeSpeed * deltaTime;
        if (alpha <= 0) image.IsEnabled = false;
        else ColorUtils.SetGuiTextureColorAlpha(image, alpha);
    }

    /// <param name="position">Position on the screen in pixels.</param>
    public static void SetUiObjToPosition(Camera uiCamera, Node node, Vector2 position) =>
        SetUiPosition(uiCamera, node, new(position.X / Screen.Width, position.Y / Screen.Height, 0));

    /// <param name="viewportPos">X and Y are the position on the screen, from 0 to 1. Z is the distance from the camera in metres.</param>
    public static void SetUiPosition(Camera uiCamera, Node node, Vector3 viewportPos)
    {
        var (origin, direction) = uiCamera.GetRayThrough(new(viewportPos.X * Screen.Width, viewportPos.Y * Screen.Height));
        node.Position = origin + direction * (viewportPos.Z / Vector3.Dot(direction, uiCamera.Node.Forward));
    }
}
