namespace Fenwaith.Game;

// Short names for placing and fading images, and for placing nodes in front of a camera
public static partial class GuiUtils
{
    public static Vector3 GetScreenPointOfCenteredGuiTexture(ViewportImage image) => new(image.GetCentre(), image.Node.Position.Z);
    public static Vector2 GetGuiTextureSize(ViewportImage image) => image.Size;
    public static void SetGuiTextureSize(ViewportImage image, Vector2 size) => image.Place(default, size);
    public static void SetGuiTextureWidth(ViewportImage image, float newWidth) => image.Size = image.Size with { X = newWidth };
    public static void SetGuiTextureToPosition(ViewportImage image, Vector2 position) => image.Place(position, image.Size);

    /// <param name="scaleFactor">Number of pixels by which the image grows per second.</param>
    public static void ScaleGuiTexture(ViewportImage image, Vector2 position, float scaleFactor, float deltaTime) =>
        image.Place(position, image.Size + new Vector2(scaleFactor * deltaTime));

    public static void ScaleGuiTexturePixelInset(ViewportImage image, float scaleFactor)
    {
        image.PixelOffset *= scaleFactor;
        image.Size *= scaleFactor;
    }

    /// <summary>Scales an image with the screen's height. Call this only once, because each call scales the image again.</summary>
    public static void ResizeGuiTextureByScreen(ViewportImage? image)
    {
        if (image.OrNull() != null) image!.Place(default, image!.Size * ScreenScale);
    }

    public static void ShowFadeableGuiTexture(ViewportImage image) => image.ShowForFading();

    /// <param name="fadeSpeed">Opacity that the image loses per second.</param>
    public static void FadeGuiTextureIfAny(ViewportImage image,
        float activationTime, float timeToStartFading, float fadeSpeed, float deltaTime)
    {
        if (image.IsEnabled && Clock.Now >= activationTime + timeToStartFading) image.FadeOut(fadeSpeed * deltaTime);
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
