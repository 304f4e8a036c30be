namespace Game;

/// <summary>Hears one event that a designer names, while the component is enabled.</summary>
public abstract class ValueInjectorListener : Component
{
    private string heard = "";

    public string MessageToListenFor = "";

    /// <summary>For derived listeners that have a usual event.</summary>
    protected string _messageToListenForFallback = "";

    public string GetMessageToListenFor => MessageToListenFor.OrDefault(_messageToListenForFallback);

    protected override void OnEnabled()
    {
        heard = GetMessageToListenFor;
        if (heard.Length > 0)
            Subscribe(heard);
    }

    protected override void OnDisabled()
    {
        if (heard.Length > 0)
            Unsubscribe(heard);
    }

    private protected abstract void Subscribe(string message);

    private protected abstract void Unsubscribe(string message);
}

/// <summary>Fills in what an event carries, or uses it. Only changes inside the value reach the sender.</summary>
public abstract class ValueInjectorListener<T> : ValueInjectorListener
{
    protected virtual bool DetectInjectionRequirementsMet() => true;

    protected abstract void InjectValue(T value);

    private protected override void Subscribe(string message) => Messenger.AddListener<T>(message, ReactToMessage);

    private protected override void Unsubscribe(string message) => Messenger.RemoveListener<T>(message, ReactToMessage);

    private void ReactToMessage(T value)
    {
        if (DetectInjectionRequirementsMet())
            InjectValue(value);
    }
}

/// <summary>The same for an event that also says what is wanted.</summary>
public abstract class ValueInjectorListener<T, U> : ValueInjectorListener
{
    protected virtual bool DetectInjectionRequirementsMet(U data) => true;

    protected abstract void InjectValue(T value, U data);

    private protected override void Subscribe(string message) => Messenger.AddListener<T, U>(message, ReactToMessage);

    private protected override void Unsubscribe(string message) => Messenger.RemoveListener<T, U>(message, ReactToMessage);

    private void ReactToMessage(T value, U data)
    {
        if (DetectInjectionRequirementsMet(data))
            InjectValue(value, data);
    }
}
