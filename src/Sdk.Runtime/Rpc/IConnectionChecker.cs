namespace Rpc;

/// <summary>Notified after every request whether the server could be reached.</summary>
public interface IConnectionChecker
{
    void SetOnline(bool isOnline);
}
