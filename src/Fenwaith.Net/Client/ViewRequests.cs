namespace Fenwaith.Net;

/// <summary>Sends this client's remote calls and requests about objects. They are dropped while the connection is lost.</summary>
internal sealed class ViewRequests(NetViews views, Outbox outbox)
{
    /// <param name="targetPlayerId">The player whose client is called, or <see cref="Protocol.AllOthers"/>.</param>
    public void Call(NetView view, int targetPlayerId, string method, ReadOnlySpan<Value> arguments)
    {
        if (views.Room == null) return;
        var record = outbox.BeginRecord(RecordKind.Call, view.Id, targetPlayerId);
        record.WriteText(method);
        record.WriteValues(arguments);
        outbox.Send(record);
    }

    /// <param name="ids">The object's id and, if the request is about another player, theirs.</param>
    public void Send(RecordKind requestKind, params ReadOnlySpan<int> ids)
    {
        if (views.Room != null) outbox.Send(outbox.BeginRecord(requestKind, ids));
    }

    public void SendObject(NetView view)
    {
        var record = outbox.BeginRecord(RecordKind.Instantiate, view.Id);
        record.WriteText(view.TemplatePath);
        record.WriteVector(view.InitialPosition);
        record.WriteRotation(view.InitialRotation);
        record.WriteValues([.. view.CreationData]);
        outbox.Send(record);
    }
}
