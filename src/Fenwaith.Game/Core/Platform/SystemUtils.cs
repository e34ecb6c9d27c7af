namespace Fenwaith.Game;

public static class SystemUtils
{
    public static bool IsMobilePlatform => Device.UsesTouch; // touch controls instead of keyboard and mouse
    public static bool IsAndroid => OperatingSystem.IsAndroid();
    public static bool IsIOS => OperatingSystem.IsIOS();
    public static bool IsReleased => true;

    /// <summary>A key derived from the device's hardware. Older versions of the game encrypted profiles with it.</summary>
    public static string DeviceStableKey =>
        $"{Deployment.DeviceKeyPrefix}{Device.Identity.GraphicsName}.{Device.Identity.GraphicsVendor}.{Device.Identity.ModelName}";

    public static void LockCursor() => Controls.IsPointerCaptured = !IsMobilePlatform;
    public static void UnlockCursor() => Controls.IsPointerCaptured = false;
    public static string GetDeviceUniqueId() => "none";

    /// <summary>The screen's diagonal in pixels, despite the name.</summary>
    public static float GetScreenSizeInInches() => MathF.Sqrt(Screen.Width * Screen.Width + Screen.Height * Screen.Height);
}
