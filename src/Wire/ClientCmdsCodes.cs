namespace Velmora.Wire;

/// <summary>The numbers that the platform service speaks in.</summary>
public static class ClientCmdsCodes
{
    // Requests
    public const short CLIENT_HEART_BEAT = 0, CLIENT_CHECK_AUTH = 10001, CLIENT_OSS_QUERY = 10002;
    // Answers
    public const short SERVER_HEART_BEAT = 0, SERVER_OSS_RESULT = 1, SERVER_CHECK_RESULT = 2;
    // What a query asks for
    public const int REQUEST_PACKAGE_UPDATE = 1, REQUEST_PACKAGE_LIST = 2, REQUEST_SERVER_LIST = 3, REQUEST_USER_SERVER = 4,
        REQUEST_SERVER_NOTICE = 5,
        REQUEST_RECOMMEND_SERVER = 6, REQUEST_FIRST_DIALOG = 7;
    // Results
    public const int OSS_RESULT_OK = 0, OSS_CHECK_AUTH_FAIL = 1, OSS_CONNECT_ERROR = 2;
}
