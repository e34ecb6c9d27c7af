namespace Fenwaith.Net;

/// <summary>
/// Sends this client's remote calls, and its requests about networked objects. Battles keep running while the connection is lost, and then
/// these are dropped.
/// </summary>
internal sealed class ViewRequests(NetViews views, Outbox outbox)
{
    /// <param name="targetPlayerId">The player whose client is called, or <see cref="Protocol.AllOthers"/>.</param>
    public void Call(NetView view, int targetPlayerId, string method, ReadOnlySpan<Value> arguments)
    {
        if (views.Room == null) return;
        var record = outbox.BeginRecord(RecordKind.Call);
        record.WriteInt(view.Id);
        record.WriteInt(targetPlayerId);
        record.WriteText(method);
        record.WriteValues(arguments);
        outbox.Send(record);
    }

    /// <summary>Sends a request that only names an object, such as the one for its ownership.</summary>
    public void Send(RecordKind requestKind, NetView view)
    {
        if (views.Room == null) return;
        var record = outbox.BeginRecord(requestKind);
        record.WriteInt(view.Id);
        outbox.Send(record);
    }

    public void TransferOwnership(NetView view, Player newOwner)
    {
        if (views.Room == null) return;
        var record = outbox.BeginRecord(RecordKind.TransferOwnership);
        record.WriteInt(view.Id);
        record.WriteInt(newOwner.Id);
        outbox.Send(record);
    }

    /// <summary>Announces an object that this client has just created.</summary>
    public void SendObject(NetView view)
    {
        var record = outbox.BeginRecord(RecordKind.Instantiate);
        record.WriteInt(view.Id);
        record.WriteText(view.TemplatePath);
        record.WriteVector(view.InitialPosition);
        record.WriteRotation(view.InitialRotation);
        record.WriteValues([.. view.CreationData]);
        outbox.Send(record);
    }
}
