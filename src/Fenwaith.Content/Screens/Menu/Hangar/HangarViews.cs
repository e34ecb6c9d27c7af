namespace Fenwaith.Content;

/// <summary>Builds the views of the hangar, one for each page: the camera's path, and its own models.</summary>
internal static class HangarViews
{
    private const float CameraSeconds = 0.5f; // for the camera's way from one view to another

    /// <summary>The view of the main menu. The camera moves slowly back and forth in front of the selected vehicle.</summary>
    public static Node BuildMainMenuView(Node cameraNode)
    {
        var lookTarget = BuildLookTarget(0, 1.7f, 0);
        Vector3[] points = [.. Enumerable.Range(-2, 5).Select(static step => GetArcPoint(step * 0.07f))];
        var path = new CameraPath
        {
            Points = points,
            CameraNode = cameraNode,
            Target = lookTarget,
            Mode = PathMode.BackAndForth,
            Seconds = 26,
            AutoPlay = true,
            TransitionSeconds = CameraSeconds,
        };
        path.Seek(0.5f);
        return new("MainMenuView") { path, lookTarget };

        static Vector3 GetArcPoint(float angle) => new(13.5f * MathF.Sin(angle), 3.1f, -13.5f * MathF.Cos(angle));
    }

    public static (Node View, ShowroomCamera Rotator) BuildShowroomView(Node cameraNode, Node fireworks)
    {
        var centre = BuildLookTarget(0, 1, 0).WithChildren(fireworks); // the fireworks stay behind the displayed item
        var rotator = new ShowroomCamera { Centre = centre };
        var path = new CameraPath { CameraNode = cameraNode, Target = centre, TransitionSeconds = CameraSeconds };
        return (new("ShowRoomView", isOn: false) { centre, new Node("Orbit") { rotator, path } }, rotator);
    }

    public static Node BuildSidePanelView(string name, Node cameraNode) =>
        BuildFixedView(name, cameraNode, new(2.6f, 2.9f, -12.4f), new(2.6f, 1.75f, 0));

    /// <summary>A view in which the central stand is to the left of a panel that covers more than half of the screen.</summary>
    public static Node BuildWideSidePanelView(string name, Node cameraNode) =>
        BuildFixedView(name, cameraNode, new(4.4f, 2.9f, -12.8f), new(4.4f, 1.75f, 0));

    public static Node BuildFixedView(string name, Node cameraNode, Vector3 position, Vector3 target)
    {
        var lookTarget = BuildLookTarget(target.X, target.Y, target.Z);
        var path = new CameraPath { Points = [position], CameraNode = cameraNode, Target = lookTarget, TransitionSeconds = CameraSeconds };
        return new(name, isOn: false) { path, lookTarget };
    }

    private static Node BuildLookTarget(float x, float y, float z) => new("LookedAt", position: new(x, y, z));
}
