namespace Fenwaith.Net;

/// <summary>Handles what other clients do with networked objects: create them, call their methods, move them and take them over.</summary>
/// <remarks>If a received record is invalid, a Handle method does nothing, and the caller sees that the reader has failed.</remarks>
internal sealed class ViewUpdates(NetViews views, Inbox inbox)
{
    public event Action<NetView, Player>? OwnershipRequested;

    public void HandleObjectCreated(ref WireReader reader)
    {
        var (viewId, ownerId) = (reader.ReadInt(), reader.ReadInt());
        var isLocallyCreated = reader.ReadBool();
        var path = reader.ReadText();
        var (position, rotation) = (reader.ReadVector(), reader.ReadRotation());
        var data = reader.ReadValues();
        if (!inbox.TryFinishRecord(reader)) return;
        if (views.Room is not { } room) return;
        if (!NetViews.IsObjectPath(path))
        {
            views.Log($"Can't create \"{path}\": only templates below {Protocol.ObjectPathPrefix} are allowed.");
            return;
        }
        views.AddObject(new(views, viewId, room.Find(ownerId))
        {
            TemplatePath = path,
            InitialPosition = position,
            InitialRotation = rotation,
            CreationData = data,
            IsLocallyCreated = isLocallyCreated,
        });
    }

    public void HandleCall(ref WireReader reader)
    {
        var (senderId, viewId) = (reader.ReadInt(), reader.ReadInt());
        var method = reader.ReadText();
        var arguments = reader.ReadValues();
        var time = reader.ReadDouble();
        if (!inbox.TryFinishRecord(reader)) return;
        if (views.Room is not { } room || !views.TryFind(viewId, out var view)) return;
        view.ReceiveCall(method, arguments, new(room.Find(senderId), view, time));
    }

    public void HandleOwnershipRequested(ref WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (!inbox.TryFinishRecord(reader)) return;
        if (views.TryFind(viewId, out var view) && views.Room?.Find(playerId) is { } player) OwnershipRequested?.Invoke(view, player);
    }

    public void HandleOwnerChanged(ref WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (!inbox.TryFinishRecord(reader)) return;
        if (views.Room is { } room && views.TryFind(viewId, out var view)) view.Owner = room.Find(playerId);
    }

    public void HandleState(ref WireReader reader)
    {
        var (viewId, stateNumber) = (reader.ReadInt(), reader.ReadInt());
        var state = reader.ReadBytes(Protocol.MaxStateBytes);
        if (!inbox.TryFinishRecord(reader)) return;
        if (views.Room == null || !views.TryFind(viewId, out var view) || view.IsLocallyOwned) return;
        if (stateNumber <= view.NewestStateNumber) return; // a newer state has overtaken this one
        view.NewestStateNumber = stateNumber;
        view.ReadState?.Invoke(state);
    }
}
