namespace Fenwaith.Game;

/// <summary>A component of a node that exists on every client in the room.</summary>
public interface INetObject
{
    /// <summary>Called once, before the component starts, with its connection to the other clients.</summary>
    void OnAttachedToView(NetView view);
}

/// <summary>The nodes of objects that exist on every client in the room.</summary>
internal static class NetObjects
{
    public static void CreateNode(NetView view, NetworkSession network)
    {
        var record = network.Roster.StartingList == null ? null : network.SpawnRecords.Read(view);
        var templatePath = record == null ? view.TemplatePath : Tanks.Get(record.TankId).TemplatePath;
        var template = Library.Find<Template>(templatePath) ?? Library.Find<Template>(Tanks.Mosquito.TemplatePath);
        if (template == null)
        {
            Log.Error($"There is no template \"{view.TemplatePath}\" for an object that {view.Owner} created.");
            return;
        }
        var node = template.Instantiate(view.InitialPosition, view.InitialRotation);
        view.UserData = node;
        List<INetObject> netObjects = [];
        node.GetBelow(netObjects);
        foreach (var netObject in netObjects)
        {
            view.AddBehaviour(netObject);
            netObject.OnAttachedToView(view);
        }
    }

    /// <summary>Removes the objects of an earlier battle, on this client only.</summary>
    public static void RemoveAll(RoomClient client)
    {
        Log.Info("CleanUp Previous Game");
        foreach (var view in client.Objects) (view.UserData as Node)?.Destroy();
        client.ForgetObjects();
    }
}
