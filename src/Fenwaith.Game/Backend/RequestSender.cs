namespace Fenwaith.Game;

/// <summary>Sends requests to the server in the required order, together with the fields that identify the sender.</summary>
internal sealed class RequestSender(ServerSession session)
{
    private HttpRequest? _lastUpload, _lastSignIn;

    /// <param name="isSequential">Whether the request is sent after all earlier uploads and before all later ones.</param>
    public HttpRequest Post(Endpoint endpoint, RequestForm form, bool isSequential = false)
    {
        var values = CompleteFields(endpoint, form);
        var cipher = endpoint == Endpoints.ForgotPassword ? Encryptor.GetCipher(values["mail"]) : session.Login.Cipher;
        var address = GameServer.BackEndUrl + Endpoints.Folder + endpoint.FileName;
        var fields = endpoint.EncodeFields(values, cipher);
        if (endpoint.IsGetRequest)
        {
            var query = fields.Select(static field => $"{field.Name}={Uri.EscapeDataString(field.Value)}");
            return Http.Get($"{address}?{string.Join('&', query)}");
        }

        var deviceHeader = (Endpoints.DeviceHeader, form.DeviceName ?? session.DeviceName);
        // Sign-ins must reach the server in order, because only the last one stays valid.
        if (endpoint == Endpoints.LogIn)
            return _lastSignIn = Http.Post(address, fields, previousRequest: _lastSignIn, deviceHeader);
        // Uploads are sent one after another. They all change the same profile, and an older balance must not arrive after a newer one.
        if (isSequential || endpoint.Reply == ReplyKind.Ignored)
            return _lastUpload = Http.Post(address, fields, previousRequest: _lastUpload, deviceHeader);
        return Http.Post(address, fields, header: deviceHeader);
    }

    private Dictionary<string, string> CompleteFields(Endpoint endpoint, RequestForm form)
    {
        var requiredFields = endpoint.Fields.Where(static field => !field.IsOptional);
        var values = requiredFields.ToDictionary(static field => field.Name, field => GetDefaultValue(field.Name));
        foreach (var (name, value) in form) values[name] = value;
        return values;
    }

    private string GetDefaultValue(string fieldName) => fieldName switch
    {
        "nick" or "ni" or "nickcr" or "nickcrypt" or "nicr" => session.AccountName,
        "mail" => session.Login.Mail.ToLowerInvariant(),
        "ver" or "vc" => AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture),
        "did" => SystemUtils.GetDeviceUniqueId(),
        "id" => session.AccountId,
        "acty" => "0",
        _ => "",
    };
}
