namespace Rpc;

/// <summary>Is told after every exchange whether the server could be reached.</summary>
public interface IConnectionChecker
{
    void SetOnline(bool isOnline);
}
